import type { Result } from '../result'
import type { BeddingModuleApi, BluetoothApi, WifiSetupApi } from './bluetoothApi'
import type { MonitorTcpApi } from './monitorTcpApi'
import type { SocketClient, SocketClientApi2, TallorCommonWAN } from './sockets'

/** How an operation of the kit ended. 0 is success, whatever the device. */
export interface KitFailure {
  code: number
}

/** Fields of the kit itself, beside the operation's own. */
export interface CallOptions {
  /** Milliseconds. */
  timeout?: number
  _retryTimes?: number
  _retryInterval?: number
}

/** An operation that takes one record and answers once through its `handler`. */
export type Operation<Send, Answer = undefined> = (
  record: Send & CallOptions & { handler: (code: number, answer: Answer) => void },
) => void

/** What an operation of a kit object takes, and what it answers. */
export type Sent<Api, Name extends keyof Api> = Omit<
  Parameters<Extract<Api[Name], (record: never) => void>>[0],
  'handler'
>
export type AnswerOf<Api, Name extends keyof Api> = Api[Name] extends Operation<infer _, infer Answer> ? Answer : never

/** Asks a device once. The kit calls the operation's handler; the answer comes back as a value. */
export function ask<Api, Name extends keyof Api>(
  api: Api,
  name: Name,
  record: Sent<Api, Name>,
): Promise<Result<AnswerOf<Api, Name>, KitFailure>> {
  return new Promise((resolve) => {
    const handler = (code: number, data: AnswerOf<Api, Name>) =>
      resolve(code === 0 ? { ok: true, data } : { ok: false, code })
    const operation = api[name] as (this: Api, record: object) => void
    operation.call(api, { ...record, handler })
  })
}

/** The maker's device kit. A script of the maker puts it on the page before the app's own code runs. */
export interface Kit {
  DEVICE_TYPE: Record<string, number>
  BLE_RET: {
    status: { suc: number; fail: number; timeout: number }
    bleStatus: { available: number; unavailable: number }
    connection: { connected: boolean; disconnected: boolean }
  }
  bufUtil: { ab2str(bytes: ArrayLike<number>): string }
  tallorBleNative: { getSystemInfoSync(): { platform: number } }
  setLogConfig(
    all: { all: boolean; remoteAll: boolean },
    parts: { log: { local: boolean; remote: { available: boolean; url: string } } },
  ): void
  log: Record<'l' | 'i' | 'w' | 'e', (letter: string, text: string) => void>
  pillowBleApi: BluetoothApi
  r600BleApi: WifiSetupApi
  r645wBleApi: BeddingModuleApi
  k650tvs3BleApi: WifiSetupApi
  SocketClient: new (ip?: string, port?: number) => SocketClient
  tcpCommonApi2: { SocketClientApi2: new (socket: SocketClient) => SocketClientApi2 }
  TallorCommonWAN: new (socket: SocketClient) => TallorCommonWAN
  R600TcpApi: new (socket: SocketClient) => MonitorTcpApi
  R645WTcpApi: new (socket: SocketClient) => MonitorTcpApi
  K650TVSTcpApi: new (socket: SocketClient, kind: number) => MonitorTcpApi
}

declare global {
  interface Window {
    tallorbase: Kit
  }
}

export const kit = () => window.tallorbase
