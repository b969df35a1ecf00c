/*
 * Finds a lamp by multicast, opens a socket to the address that comes back and logs in there with
 * the user's id. A caller gets either a logged-in lamp, whose connection it must close itself, or
 * nothing.
 */
import { foundAtHome } from '../../platform/kit/homeNetwork'
import { ask, kit } from '../../platform/kit/kit'
import { isOnWifi } from '../../platform/kit/phoneWifi'
import type { BoundDevice } from '../kinds/boundDevice'
import { useRoot } from '../store/root'
import { opened } from './deviceServer'

const GROUP = '224.0.1.2'
const ASKS_AT = '60000'
const PORT = 56789
const PATIENCE = 3000

const find = ({ deviceName, deviceType }: BoundDevice) =>
  new Promise<string | undefined>((resolve) => {
    // Without an answer this settles the search with `undefined`. Whichever comes second has no
    // effect on the promise.
    setTimeout(resolve, PATIENCE)
    kit().tallorTcpNative.sendMulticast(GROUP, ASKS_AT, deviceName, deviceType, (given) => {
      const { status, data } = foundAtHome(given) ?? {}
      resolve(status === 0 ? data?.ip : undefined)
    })
  })

/**
 * Reaches a lamp in the network that the phone is in, past the device server. Nothing where that fails; `close` ends the
 * connection.
 */
export async function reachAtHome(device: BoundDevice) {
  const ip = isOnWifi() && (await find(device))
  if (!ip) return undefined
  const socket = new (kit().SocketClient)(ip, PORT)
  const login = { deviceType: device.deviceType, userId: Number(useRoot().userAccount.userId), language: 1 } as const
  const isIn =
    (await opened(socket, PATIENCE, false)) && (await ask(new (kit().TallorCommonLan)(socket), 'loginByUser', login)).ok
  if (isIn) return { lamp: new (kit().AromaLanApi)(socket), close: () => socket.close() }
  // Also reached when the socket didn't open or the login failed. The caller gets no handle then,
  // so it has to be closed here.
  socket.close()
  return undefined
}
