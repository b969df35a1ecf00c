import { ask } from '../../platform/kit/kit'
import { isFrom, pushListener, type TcpApi, tcp } from '../../platform/kit/tcpApi'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { addressOf } from './address'

const ONLINE = 1
/** A new listener may be told twice that the device is online. The second time comes within so many milliseconds. */
const ECHO = 2000

/** Calls `listener` when the device goes online or offline. A restart of the device also counts as going online. */
export function followOnline(client: TcpApi, device: BoundDevice, listener: (online: boolean) => void) {
  /** When `listener` was called because the device is online, unless it has gone offline since. */
  let onlineSince = Number.NEGATIVE_INFINITY

  function setOnline(online: boolean) {
    if (online && Date.now() - onlineSince < ECHO) return
    onlineSince = online ? Date.now() : Number.NEGATIVE_INFINITY
    listener(online)
  }

  const id = client.registerOnlineStatusCallback(
    pushListener(tcp.registerOnlineStatusCallback, device, ({ onlineStatus }) => setOnline(onlineStatus === ONLINE)),
  )

  return {
    /**
     * Asks for the state, and keeps the old one without an answer. Also subscribes this connection to the device's
     * pushes.
     */
    async check() {
      const question = ask(client, 'getDeviceOnlineStatus', { ...addressOf(device), _retryTimes: 2 }, tcp)
      ask(client, 'attendDeviceNetwork', { ...addressOf(device), _retryTimes: 2 })
      const answer = await question
      if (answer.ok && isFrom(device, answer.data)) setOnline(answer.data.onlineStatus === ONLINE)
    },
    stop: () => client.unregisterOnlineStatusCallback(id),
  }
}
