import type { Operation } from './kit'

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

/** Asks the device server for the node that serves a device. */
export interface SocketClientApi2 {
  socketClient: SocketClient
  getIP: Operation<{ deviceId: string; deviceType: number }, { ip: string; port: number }>
}

export interface TallorCommonWAN {
  loginByUser: Operation<{ deviceType: number; userId: number; password: string }, { channelCode: number }>
}
