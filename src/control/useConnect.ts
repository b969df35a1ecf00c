import type { DeviceKindCode } from '../devices/kinds/codes'
import { getDeviceConfig } from '../devices/kinds/registry'
import type { DeviceLink } from '../devices/links/deviceLink'
import { useWhileOpen, wait } from '../ui/lifetime'

/** Milliseconds between two attempts. Another phone may be connected for a moment. */
const PAUSE = 1500

/** Connects a device for its user, with as many attempts as its kind needs, while the screen is open. */
export function useConnect(kind: DeviceKindCode, link: DeviceLink) {
  const whileOpen = useWhileOpen()
  return async function connect(attempts = getDeviceConfig(kind).attempts ?? 1): Promise<boolean> {
    if (await whileOpen(link.connect())) return true
    if (attempts <= 1 || link.state === 'bluetoothOff') return false
    await whileOpen(wait(PAUSE))
    return connect(attempts - 1)
  }
}
