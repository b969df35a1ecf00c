import type { DeviceKindCode } from '../devices/kinds/codes'
import type { DeviceLink } from '../devices/links/deviceLink'
import { explainConnection } from '../ui/alerts/deviceQuestions'
import { useLatest } from '../ui/lifetime'

/** Connects to what only a phone nearby can reach, and helps its user where that fails. */
export function useNearby(kind: DeviceKindCode, link: DeviceLink) {
  const latest = useLatest()
  const connect = () =>
    latest(link.connect(), async (connected) => {
      if (!connected && link.state === 'offline' && (await explainConnection(kind))) connect()
    })
  return connect
}
