import { id, number, type Read, type Reader, record } from '../read'
import type { Operation, Readers } from './operation'

/** Every Bluetooth object also speaks for the phone's one adapter. */
export interface BluetoothAdapter {
  /** The code is 0 when Bluetooth is on. */
  initBle(nothing: undefined, ask: true, handler: (code: number) => void): void
  getBluetoothAdapterState(answer: (state: number) => void): void
  /** Answers an id for the removal. */
  onBluetoothAdapterStateChange(hear: (on: boolean) => void): number
  removeBluetoothAdapterStateListener(id: number): void
}

const bytes: Reader<ArrayLike<number>> = (given) =>
  given && typeof given === 'object' && 'length' in given ? (given as ArrayLike<number>) : undefined

/** What a device nearby tells everybody. */
export const foundDevice = record({
  /** The address for connecting. */
  deviceId: id,
  name: '',
  /** The serial number, as ASCII. */
  advertisData: bytes,
})
export type FoundDevice = Read<typeof foundDevice>

/** One link to one device. */
export interface BluetoothApi extends BluetoothAdapter {
  /** `found` hears each device about twice a second; its answer of true ends the search. */
  scanBleDevices(milliseconds: number | undefined, again: true, found: (device: FoundDevice) => unknown): void
  stopBluetoothDevicesDiscovery(): void
  connectDevice(
    deviceId: string,
    milliseconds: number | undefined,
    answer: (connected: boolean) => void,
    kind?: number,
  ): void
  closeConnection(): void
  /** Some devices only take small packages. */
  initConfig(config: { mtu: boolean }): void
  getConnectionState(): boolean
  readonly DEVICE_CONNECTION_STATE: boolean
  /** Bytes that fit into one message; known once a link is up. */
  readonly mtu: number
  /** Hears every change of this device's link. Answers an id for the removal. */
  onBLEConnectionStateChange(deviceId: string, hear: (connected: boolean) => void): number
  removeConnectionStateListener(id: number): void
  getDeviceInfo: Operation<{ deviceType: number }, BluetoothDeviceInfo>
}

/** The families read different fields of the same record. */
const deviceInfo = record({
  deviceId: id,
  /** The serial number. */
  deviceName: '',
  deviceType: 0,
  deviceMac: '',
  hardMajor: 0,
  hardMinor: 0,
  softMajor: 0,
  softMinor: 0,
  /** "1.05", as `currVersion` and `deviceVersion`. */
  softVersion: '',
  currVersion: '',
  deviceVersion: '',
  /** 105 */
  currentVersion: 0,
})
export type BluetoothDeviceInfo = Read<typeof deviceInfo>

export const bluetooth: Readers<BluetoothApi> = { getDeviceInfo: deviceInfo }

/** Devices that are told over Bluetooth how to reach the Wi-Fi: `r600BleApi`, `r645wBleApi`, `k650tvs3BleApi`. */
export interface WifiSetupApi extends BluetoothApi {
  serverConfig: Operation<{ deviceType: number; ip: string; port: number }>
  wifiConfig: Operation<{ deviceType: number; ssid: string; ssidRaw?: number[]; password: string }>
  /** 0 idle, 1 joining, 2 joined, 3 failed. */
  getWifiStatus: Operation<{ deviceType: number }, { status: number }>
}

export interface BeddingModuleApi extends WifiSetupApi {
  /** `num` is the side, 0 left and 1 right; `connectState` 1 when its sensor is there. */
  querySensorState: Operation<{ deviceType: number; deviceId: string; num: number }, { connectState: number }>
}

export const wifiSetup: Readers<WifiSetupApi> = { ...bluetooth, getWifiStatus: record({ status: number }) }
export const beddingModule: Readers<BeddingModuleApi> = {
  ...wifiSetup,
  querySensorState: record({ connectState: number }),
}
