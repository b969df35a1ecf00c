import { kit } from '../../platform/kit/kit'
import {
  channelCodeIn,
  type Login,
  type Node,
  deviceServer as readers,
  type SocketClient,
} from '../../platform/kit/sockets'
import type { TcpApi } from '../../platform/kit/tcpApi'
import { done, type Result } from '../../platform/result'
import { deviceServer } from '../../platform/server/hosts'
import type { BoundDevice } from '../kinds/boundDevice'
import { getDeviceConfig } from '../kinds/registry'
import { readPassword } from '../store/password'
import { useRoot } from '../store/root'

/** Milliseconds that the kit may take to open a socket. */
const SERVER_PATIENCE = 3000
const NODE_PATIENCE = 10_000
const LOGINS = 3

/** Tells whether a socket could be opened in time. */
export const opened = (socket: SocketClient, patience: number, force: boolean) =>
  new Promise<boolean>((resolve) => socket.open(patience, force, resolve))

/** The device server is spread over nodes. It tells which of them speaks with the device. */
export async function findNode({ deviceId, deviceType }: BoundDevice): Promise<Node | undefined> {
  const { ip, port } = deviceServer()
  const socket = new (kit().SocketClient)(ip, port)
  if (!(await opened(socket, SERVER_PATIENCE, true))) return undefined
  const server = new (kit().tcpCommonApi2.SocketClientApi2)(socket)
  // An address counts whatever the code beside it says.
  const found = await new Promise<Node | undefined>((resolve) =>
    server.getIP({ deviceId, deviceType, handler: (_code, answer) => resolve(readers.getIP(answer)) }),
  )
  socket.close()
  return found
}

/** Whoever is signed in; nobody after a log-out. */
async function readAccount() {
  const { userId, password } = useRoot().userAccount
  return userId ? { userId: Number(userId), password: password || (await readPassword()) } : undefined
}

const logIn = (socket: SocketClient, login: Login) =>
  new Promise<boolean>((resolve) => {
    const handler = (code: number, ...answers: unknown[]) => {
      // The socket keeps the code of its login, by which devices name who has changed them.
      if (code === 0) socket.channelCode = channelCodeIn(answers)
      resolve(code === 0)
    }
    ;new (kit().TallorCommonWAN)(socket).loginByUser({ ...login, handler })
  })

/** `refused`: the connection stands, but the login isn't accepted. Otherwise there is none, or it dropped. */
type Outcome = Result<unknown, { refused: boolean }>

async function openAndLogIn(socket: SocketClient, deviceType: number, ended: AbortSignal): Promise<Outcome> {
  const account = await readAccount()
  if (!account) return { ok: false, refused: true }
  if (ended.aborted || !(await opened(socket, NODE_PATIENCE, false))) return { ok: false, refused: false }
  for (let login = 0; login < LOGINS && socket.isConnected() && !ended.aborted; login++) {
    if (await logIn(socket, { deviceType, ...account })) return done(undefined)
  }
  return { ok: false, refused: socket.isConnected() }
}

/** Logs in at the node of a device. Answers the kit's object for the device, on a socket that is up. */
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
  // Classes that serve several kinds want to know which.
  return done(new (kit()[tcpApi])(socket, deviceType) as TcpApi as Api)
}
