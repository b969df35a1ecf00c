import { id, number, type Read, record } from '../read'
import type { Operation, Readers } from './operation'

/** A connection to the device server, to the node that serves a device, or to a device's own network. */
export interface SocketClient {
  readonly ip: string
  readonly port: number
  /** The device server's code for this login, kept here by the page. Pushes carry the code of the login that caused them. */
  channelCode?: number
  /** `force` opens anew what is open. */
  open(timeout: number, force: boolean, answer: (opened: boolean) => void): void
  close(): void
  isConnected(): boolean
  /** Hears every change, also when the page itself closes the socket. Answers an id for the removal. */
  onSocketState(hear: (up: boolean) => void): number
  removeSocketStateListener(id: number): void
  onNetworkState(hear: (reachable: boolean) => void): void
}

const node = record({ ip: id, port: number })
export type Node = Read<typeof node>

const channel = record({}, { channelCode: number })

/** Asks the device server for the node that serves a device. */
export interface SocketClientApi2 {
  socketClient: SocketClient
  getIP: Operation<{ deviceId: string; deviceType: number }, Node>
}

export interface TallorCommonWAN {
  loginByUser: Operation<{ deviceType: number; userId: number; password: string }, Read<typeof channel>>
}

export const deviceServer: Readers<SocketClientApi2 & TallorCommonWAN> = { getIP: node, loginByUser: channel }
