import { keepTrying } from '../../platform/keepTrying'
import { ask } from '../../platform/kit/ask'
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

  const request = { ...addressOf(device), _retryTimes: 2 }
  /** Subscribes this connection to the device's pushes. Without them a monitor shows no live values. */
  const attending = keepTrying(async () => (await ask(client, 'attendDeviceNetwork', request)).ok)

  return {
    /** Asks for the state, and keeps the old one without an answer. */
    async check() {
      const question = ask(client, 'getDeviceOnlineStatus', request, tcp)
      attending.start()
      const answer = await question
      if (answer.ok && isFrom(device, answer.data)) setOnline(answer.data.onlineStatus === ONLINE)
    },
    stop() {
      attending.stop()
      client.unregisterOnlineStatusCallback(id)
    },
  }
}
