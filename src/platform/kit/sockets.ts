import { id, number, type Read, record } from '../read'
import type { CallOptions, Operation, Readers } from './operation'

/** A connection to the device server, to the node that serves a device, or to a device in its own network. */
export interface SocketClient {
  readonly ip: string
  readonly port: number
  /**
   * The device server's code for this login; the page puts it here. Pushes carry the code of the login that caused
   * them.
   */
  channelCode?: number
  /** `force` reconnects a socket that is open. */
  open(timeout: number, force: boolean, answer: (opened: boolean) => void): void
  close(): void
  isConnected(): boolean
  /**
   * Calls `listener` on each change, also when the page itself closes the socket. Returns an id for removing the
   * listener.
   */
  onSocketState(listener: (up: boolean) => void): number
  removeSocketStateListener(id: number): void
  onNetworkState(listener: (reachable: boolean) => void): void
}

const node = record({ ip: id, port: number })
export type Node = Read<typeof node>

/** Asks the device server for the node that serves a device. */
export interface SocketClientApi2 {
  getIP: Operation<{ deviceId: string; deviceType: number }, Node>
}

export const nodeSearch: Readers<SocketClientApi2> = { getIP: node }

export interface DeviceServerLogin {
  deviceType: number
  userId: number
  password: string
}

/** Logs in at a node. */
export interface TallorCommonWAN {
  loginByUser(login: DeviceServerLogin & CallOptions & { handler: (code: number, ...answers: unknown[]) => void }): void
}

/** The login's code is in the first or in the second answer. */
export const channelCodeIn = (answers: unknown[]) =>
  answers.map((answer) => record({}, { channelCode: number })(answer)?.channelCode).find((code) => code !== undefined)
