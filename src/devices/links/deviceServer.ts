import { exchange, kindServedBy } from '../../platform/kit/ask'
import { kit } from '../../platform/kit/kit'
import {
  channelCodeIn,
  type DeviceServerLogin,
  type Node,
  nodeSearch,
  type SocketClient,
} from '../../platform/kit/sockets'
import type { TcpApi } from '../../platform/kit/tcpApi'
import { done, type Result } from '../../platform/result'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { deviceServer } from '../../platform/server/hosts'
import { readPassword } from '../../store/password'
import { useRoot } from '../../store/root'
import { getDeviceConfig } from '../kinds/registry'

/** Milliseconds that the kit may take to open a socket. */
const SERVER_TIMEOUT = 3000
const NODE_TIMEOUT = 10_000
const LOGIN_TRIES = 3

/** Returns whether the socket could be opened in time. */
export const openSocket = async (socket: SocketClient, timeout: number, force: boolean) =>
  (
    await exchange(`socket ${socket.ip}:${socket.port}`, (answer) =>
      socket.open(timeout, force, (opened) => answer(opened ? 0 : kit().BLE_RET.status.fail)),
    )
  ).ok

/** The device server consists of several nodes. Asks it for the one that serves the device. */
export async function findNode({ deviceId, deviceType }: BoundDevice): Promise<Node | undefined> {
  const { ip, port } = deviceServer()
  const socket = new (kit().SocketClient)(ip, port)
  if (!(await openSocket(socket, SERVER_TIMEOUT, true))) return undefined
  const server = new (kit().tcpCommonApi2.SocketClientApi2)(socket)
  // An address is valid even if the code beside it is a failure.
  const found = await exchange<Node>(`getIP, kind ${deviceType},`, (answer) => {
    const handler = (code: number, given: unknown) => {
      const node = nodeSearch.getIP(given)
      answer(node ? 0 : code || kit().BLE_RET.status.fail, node)
    }
    server.getIP({ deviceId, deviceType, handler })
  })
  socket.close()
  return found.ok ? found.data : undefined
}

/** The signed-in account; `undefined` after a log-out. */
async function readAccount() {
  const { userId, password } = useRoot().userAccount
  return userId ? { userId: Number(userId), password: password || (await readPassword()) } : undefined
}

const logIn = (socket: SocketClient, login: DeviceServerLogin) =>
  exchange(`loginByUser, kind ${login.deviceType},`, (answer) => {
    const handler = (code: number, ...answers: unknown[]) => {
      // Devices use this code to tell which login has changed them.
      if (code === 0) socket.channelCode = channelCodeIn(answers)
      answer(code)
    }
    ;new (kit().TallorCommonWAN)(socket).loginByUser({ ...login, handler })
  })

/** `refused`: another attempt would fail, too, since the user isn't accepted or has logged out. */
type Outcome = Result<unknown, { refused: boolean }>

async function openAndLogIn(socket: SocketClient, deviceType: number, ended: AbortSignal): Promise<Outcome> {
  const account = await readAccount()
  if (!account) return { ok: false, refused: true }
  if (ended.aborted || !(await openSocket(socket, NODE_TIMEOUT, false))) return { ok: false, refused: false }
  let refused = false
  for (let login = 0; login < LOGIN_TRIES && socket.isConnected() && !ended.aborted; login++) {
    const answer = await logIn(socket, { deviceType, ...account })
    if (answer.ok) return done(undefined)
    refused = answer.code !== kit().BLE_RET.status.timeout
  }
  return { ok: false, refused: refused && socket.isConnected() }
}

/** Connects to the node of a device and logs in. Returns the kit's object for the device. */
export async function connectNode<Api extends TcpApi>(
  { ip, port }: Node,
  { deviceType }: BoundDevice,
  ended: AbortSignal,
): Promise<Result<Api, { refused: boolean }>> {
  const { tcpApi } = getDeviceConfig(deviceType)
  if (!tcpApi) return { ok: false, refused: true }
  const socket = new (kit().SocketClient)(ip, port)
  const login = await openAndLogIn(socket, deviceType, ended)
  if (!login.ok || ended.aborted) {
    socket.close()
    return login.ok ? { ok: false, refused: true } : login
  }
  // Classes for several kinds need to know which kind it is.
  const client = new (kit()[tcpApi])(socket, deviceType) as TcpApi as Api
  kindServedBy.set(client, deviceType)
  return done(client)
}
