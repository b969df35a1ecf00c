/*
 * Reaches a device without the device server: a multicast asks for its address, a socket is opened
 * to that address, and the user is logged in over it. Each step needs the result of the one
 * before, and a step that reports failure ends in `undefined`.
 */
import { ask, exchange } from '../../platform/kit/ask'
import { foundInNetwork } from '../../platform/kit/homeNetwork'
import { kit } from '../../platform/kit/kit'
import { isOnWifi } from '../../platform/kit/phoneWifi'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { useRoot } from '../../store/root'
import { openSocket } from './deviceServer'

const GROUP = '224.0.1.2'
const GROUP_PORT = '60000'
const PORT = 56789
const TIMEOUT = 3000

const find = ({ deviceName, deviceType }: BoundDevice) =>
  exchange<string>(`sendMulticast, kind ${deviceType},`, (answer) => {
    const { fail, timeout } = kit().BLE_RET.status
    // Ends the wait with the kit's timeout status if the multicast brings no answer within 3
    // seconds.
    setTimeout(answer, TIMEOUT, timeout)
    kit().tallorTcpNative.sendMulticast(GROUP, GROUP_PORT, deviceName, deviceType, (given) => {
      // If `foundInNetwork` returns nothing, the status falls back to `fail` and the address stays
      // undefined.
      const { status = fail, data } = foundInNetwork(given) ?? {}
      answer(status, data?.ip)
    })
  })

/**
 * Connects to a lamp in the phone's network, without the device server. Returns `undefined` if that fails. `close` ends
 * the connection.
 */
export async function connectLocally(device: BoundDevice) {
  if (!isOnWifi()) return undefined
  const found = await find(device)
  if (!found.ok) return undefined
  const socket = new (kit().SocketClient)(found.data, PORT)
  const login = { deviceType: device.deviceType, userId: Number(useRoot().userAccount.userId), language: 1 } as const
  // The login is sent only once the socket is open.
  const isIn =
    (await openSocket(socket, TIMEOUT, false)) &&
    (await ask(new (kit().TallorCommonLan)(socket), 'loginByUser', login)).ok
  if (isIn) return { lamp: new (kit().AromaLanApi)(socket), close: () => socket.close() }
  // The caller gets no `close` in this case, so the socket has to be closed here.
  socket.close()
  return undefined
}
