/*
 * Gives the app typed access to the device kit, a global object that `kit()` reads from `window`.
 * The imports are types only and vanish when compiled, so nothing here loads or creates the kit,
 * or checks its shape at run time. Some members are ready-made objects, while the classes are
 * constructed around a `SocketClient`, which has to exist first.
 */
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
import type { OwnNetworkApi } from './ownNetwork'
import type { SocketClient, SocketClientApi2, TallorCommonWAN } from './sockets'
import type { PhoneWifi } from './wifiApi'

/** The maker's device kit. A script of the maker puts it on the page before the app's own code runs. */
export interface Kit {
  /**
   * Every key type-checks here, so a misspelt name is only noticed at run time, as `undefined`.
   */
  DEVICE_TYPE: Record<string, number>
  BLE_RET: {
    /**
     * `scanNetworks` passes `timeout` to its answer itself when the phone stays silent for 30
     * seconds.
     */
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
  /**
   * Construct with parentheses, as in `new (kit().TallorCommonLan)(socket)`: without them `new`
   * would apply to `kit` itself, an arrow function, and throw.
   */
  TallorCommonLan: new (socket: SocketClient) => TallorCommonLan
  AromaLanApi: new (socket: SocketClient) => AromaLanApi
  SocketClient: new (ip?: string, port?: number) => SocketClient
  tcpCommonApi2: { SocketClientApi2: new (socket: SocketClient) => SocketClientApi2 }
  TallorCommonWAN: new (socket: SocketClient) => TallorCommonWAN
  R600TcpApi: new (socket: SocketClient) => MonitorTcpApi
  R645WTcpApi: new (socket: SocketClient) => MonitorTcpApi
  Fjr350TcpApi: new (socket: SocketClient) => BedTcpApi
  /**
   * Unlike for `QL461TcpApi`, `kind` is required. One object has both the monitor's operations and
   * those for its own network.
   */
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

/**
 * Reads `window` on each call, so importing this module works before the kit is there. A call that
 * early returns `undefined`, which the type doesn't show.
 */
export const kit = () => window.tallorbase
