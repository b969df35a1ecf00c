import { ask } from '../../platform/kit/kit'
import { isFrom, pushListener, type TcpApi, tcp } from '../../platform/kit/tcpApi'
import type { BoundDevice } from '../kinds/boundDevice'
import { addressOf } from './address'

const ONLINE = 1
/** Milliseconds in which the device server may tell a new listener twice that the device is online. */
const ECHO = 2000

/** Hears from the device server when the device comes online, also when it has only restarted, and when it goes. */
export function followOnline(client: TcpApi, device: BoundDevice, hear: (online: boolean) => void) {
  let told = Number.NEGATIVE_INFINITY

  function note(online: boolean) {
    if (online && Date.now() - told < ECHO) return
    told = online ? Date.now() : Number.NEGATIVE_INFINITY
    hear(online)
  }

  const id = client.registerOnlineStatusCallback(
    pushListener(tcp.registerOnlineStatusCallback, device, ({ onlineStatus }) => note(onlineStatus === ONLINE)),
  )

  return {
    /**
     * Asks; without an answer it stays as it was. Each new connection also has to ask for what the device says by
     * itself.
     */
    async look() {
      const question = ask(client, 'getDeviceOnlineStatus', { ...addressOf(device), _retryTimes: 2 }, tcp)
      ask(client, 'attendDeviceNetwork', { ...addressOf(device), _retryTimes: 2 })
      const answer = await question
      if (answer.ok && isFrom(device, answer.data)) note(answer.data.onlineStatus === ONLINE)
    },
    stop: () => client.unregisterOnlineStatusCallback(id),
  }
}
