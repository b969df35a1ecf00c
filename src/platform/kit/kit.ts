import { originOf } from '../log/secrets'
import { anything, noData, number, type Reader, record } from '../read'
import { done, type Result } from '../result'
import type { Moment } from '../time/moment'
import type { AromaLightApi } from './aromaLightApi'
import type { BedApi } from './bedApi'
import type { BedTcpApi } from './bedTcpApi'
import type { BeddingModuleApi, BluetoothAdapter, Bytes, WifiJoiningApi, WifiSetupApi } from './bluetoothApi'
import type { BatteryPushApi, ClipOnApi, HealthPillowApi, K650t2Api, W540aApi } from './bluetoothMonitors'
import type { AromaClockApi, ClockNearbyApi, ClockTcpApi } from './clockApi'
import type { AromaLanApi, HomeSearch, TallorCommonLan } from './homeNetwork'
import type { LampFirmwareApi } from './lampsNearby'
import type { LampTcpApi } from './lampTcpApi'
import type { MonitorTcpApi } from './monitorTcpApi'
import type { MusicLampApi } from './musicLampApi'
import type { MusicPillowApi } from './musicPillow'
import type { AnswerOf, CallOptions, KitFailure, NeededReader, Sent } from './operation'
import type { OwnNetworkApi } from './ownNetwork'
import type { SocketClient, SocketClientApi2, TallorCommonWAN } from './sockets'
import type { PhoneWifi } from './wifiApi'

const refusal = record({}, { code: number })
const promise = record({}, { code: number, err: anything, data: anything })

/** The kind of device that an object of the kit serves at the moment. Only the log needs it. */
export const kindServedBy = new WeakMap<object, number>()

type Answer<T> = (code: number, data?: T) => void

/**
 * Calls the kit, and waits until `call` gets a code and the data. A call that throws, or that returns a rejected promise,
 * is refused. Each refusal is one line in the log: `what` was asked, without any of the data that was sent.
 */
export function exchange<T = undefined>(
  what: string,
  call: (answer: Answer<T>) => unknown,
): Promise<Result<T, KitFailure>> {
  let error = ''
  const answered = new Promise<Result<T, KitFailure>>((resolve) => {
    const answer: Answer<T> = (code, data) => resolve(code === 0 ? done(data as T) : { ok: false, code })
    const begin = async () => call(answer)
    begin().catch((reason) => {
      error = ` ${originOf(reason)}`
      answer(kit().BLE_RET.status.fail)
    })
  })
  answered.then((given) => given.ok || console.warn('kit', `${what} refused: ${given.code}${error}`))
  return answered
}

/**
 * The motion bed returns a promise of its answer, with or without a code. Other kit objects may return promises, too,
 * but without an answer.
 */
function passPromised(handler: (code: number, answer?: unknown) => void, given: unknown) {
  const isAnswer = Object(given) === given && ['code', 'err', 'data'].some((name) => name in (given as object))
  if (!isAnswer) return
  const { code = 0, err, data } = promise(given) ?? {}
  handler(code || (err ? refusal(err)?.code || kit().BLE_RET.status.fail : 0), data)
}

/** Calls an operation of the kit once. Returns what the kit passes to the operation's handler. */
function call<Api, Answer>(
  api: Api,
  name: keyof Api,
  record: object,
  read: Reader<Answer>,
  isInTime: Moment = () => true,
): Promise<Result<Answer, KitFailure>> {
  return exchange(`${String(name)}, kind ${kindServedBy.get(api as object)},`, async (tell) => {
    const handler = (code: number, answer?: unknown) => {
      const data = code === 0 ? read(answer) : undefined
      if (data !== undefined) tell(0, data)
      else tell(code || kit().BLE_RET.status.fail)
    }
    const operation = api[name] as ((this: Api, record: object) => unknown) | undefined
    if (!operation || !isInTime()) return handler(kit().BLE_RET.status.fail)
    passPromised(handler, await operation.call(api, { ...record, handler }))
  })
}

/** Repeats a request while the moment of its tap lasts. The kit itself would go on when a locked phone is unlocked. */
async function repeat<Answer>(
  ask: () => Promise<Result<Answer, KitFailure>>,
  isInTime: Moment,
  { _retryTimes: times = 0, _retryInterval: interval = 500 }: CallOptions,
): Promise<Result<Answer, KitFailure>> {
  const answer = await ask()
  if (answer.ok || !times || !isInTime()) return answer
  await new Promise((resolve) => setTimeout(resolve, interval))
  return repeat(ask, isInTime, { _retryTimes: times - 1, _retryInterval: interval })
}

/** Asks for an operation of the kit. One that can't be undone is refused when the moment of its tap is over. */
export function ask<Api, Name extends keyof Api>(
  api: Api,
  name: Name,
  record: Sent<Api, Name>,
  ...[readers]: NeededReader<Api, Name>
): Promise<Result<AnswerOf<Api, Name>, KitFailure>> {
  const read = (readers?.[name as never] ?? noData) as Reader<AnswerOf<Api, Name>>
  const { isInTime, ...sent } = record as CallOptions & { isInTime?: Moment }
  if (!isInTime) return call(api, name, sent, read)
  const { _retryTimes, _retryInterval, ...once } = sent
  return repeat(() => call(api, name, once, read, isInTime), isInTime, { _retryTimes, _retryInterval })
}

/** The maker's device kit. A script of the maker puts it on the page before the app's own code runs. */
export interface Kit {
  DEVICE_TYPE: Record<string, number>
  BLE_RET: {
    status: { suc: number; fail: number; timeout: number }
    bleStatus: { available: number; unavailable: number }
    /** Only for comparisons: the value may be anything, even 0. */
    connection: { connected: unknown }
  }
  bufUtil: { ab2str(bytes: Bytes): string }
  tallorNetNative: PhoneWifi
  setLogConfig(
    all: { all: boolean; remoteAll: boolean },
    parts: { log: { local: boolean; remote: { available: boolean; url: string } } },
  ): void
  log: Record<'l' | 'i' | 'w' | 'e', (letter: string, text: string) => void>
  pillowBleApi: BluetoothAdapter
  g730BleApi: ClipOnApi
  g730tBleApi: ClipOnApi
  w540aBleApi: W540aApi
  k650t2BleApi: K650t2Api
  km350BleApi: BatteryPushApi
  w318tBleApi: HealthPillowApi
  ql438bBleApi: MusicLampApi
  w672mBleApi: MusicPillowApi
  rv22605Api: AromaLightApi
  rv22607BleApi: AromaClockApi
  /** The same lamp, for firmware updates from Android phones. */
  rv22607Api: LampFirmwareApi
  td640bBleApi: ClockNearbyApi
  r600BleApi: WifiJoiningApi
  r645wBleApi: BeddingModuleApi
  k650tvs3BleApi: WifiSetupApi
  ql461eBleApi: WifiJoiningApi
  fjr350BleApi: BedApi
  td650wApi: WifiSetupApi
  tallorTcpNative: HomeSearch
  TallorCommonLan: new (socket: SocketClient) => TallorCommonLan
  AromaLanApi: new (socket: SocketClient) => AromaLanApi
  SocketClient: new (ip?: string, port?: number) => SocketClient
  tcpCommonApi2: { SocketClientApi2: new (socket: SocketClient) => SocketClientApi2 }
  TallorCommonWAN: new (socket: SocketClient) => TallorCommonWAN
  R600TcpApi: new (socket: SocketClient) => MonitorTcpApi
  R645WTcpApi: new (socket: SocketClient) => MonitorTcpApi
  Fjr350TcpApi: new (socket: SocketClient) => BedTcpApi
  K650TVSTcpApi: new (socket: SocketClient, kind: number) => MonitorTcpApi & OwnNetworkApi
  TD650WTcpApi: new (socket: SocketClient) => ClockTcpApi
  /** `kind` is missing in a lamp's own network. */
  QL461TcpApi: new (
    socket: SocketClient,
    kind?: number,
  ) => LampTcpApi & OwnNetworkApi
}

declare global {
  interface Window {
    tallorbase: Kit
  }
}

export const kit = () => window.tallorbase
