import { id, number, type Read, type Reader, record } from '../read'
import type { Operation, Readers } from './operation'

/** The phone's own Bluetooth, which finds the devices of every family: `pillowBleApi`. */
export interface BluetoothAdapter {
  /** The code is 0 when Bluetooth is on. */
  initBle(nothing: undefined, ask: true, handler: (code: number) => void): void
  getBluetoothAdapterState(answer: (state: number) => void): void
  /** Answers an id for the removal. */
  onBluetoothAdapterStateChange(hear: (on: boolean) => void): number
  /** `found` hears each device about twice a second; its answer of true ends the search. */
  scanBleDevices(milliseconds: number | undefined, again: true, found: (device: FoundDevice) => unknown): void
  stopBluetoothDevicesDiscovery(): void
}

/** The kit's own form of bytes: a list, or a buffer, which has no length. */
export type Bytes = ArrayLike<number> | ArrayBuffer
const bytes: Reader<Bytes> = (given) =>
  given && typeof given === 'object' && ('length' in given || 'byteLength' in given) ? (given as Bytes) : undefined

/** What a device nearby tells everybody. */
export const foundDevice = record({
  /** The address for connecting. */
  deviceId: id,
  name: '',
  /** The serial number, as ASCII. */
  advertisData: bytes,
})
export type FoundDevice = Read<typeof foundDevice>

/** One link to one device. What else a phone can ask over it is the family's. */
export interface BluetoothApi {
  connectDevice(
    deviceId: string,
    milliseconds: number | undefined,
    answer: (state: unknown) => void,
    kind?: number,
  ): void
  closeConnection(): void
  getConnectionState(): unknown
  /** Hears every change of this device's link. Answers an id for the removal. */
  onBLEConnectionStateChange(deviceId: string, hear: (state: unknown) => void): number
  removeConnectionStateListener(id: number): void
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

/** How a family is asked who its device is. */
export type InfoCall = 'getDeviceInfo' | 'getSystemInfo' | 'getDeviceSystemInfo'
export type TellsInfo<Call extends InfoCall> = Record<Call, Operation<{ deviceType?: number }, BluetoothDeviceInfo>>

export const info: Readers<TellsInfo<InfoCall>> = {
  getDeviceInfo: deviceInfo,
  getSystemInfo: deviceInfo,
  getDeviceSystemInfo: deviceInfo,
}

/** Devices that want to know who speaks to them, and what time it is. */
export interface LoginApi {
  /** `timezone`: seconds east of UTC. */
  login: Operation<{ userId: number; deviceId: string; timestamp: number; timezone: number }>
}

/** Devices that are told over Bluetooth how to reach the Wi-Fi: `k650tvs3BleApi`, `td650wApi`. */
export interface WifiSetupApi extends BluetoothApi, TellsInfo<'getDeviceInfo'> {
  serverConfig: Operation<{ deviceType: number; ip: string; port: number }>
  wifiConfig: Operation<{ deviceType: number; ssid: string; ssidRaw?: number[]; password: string }>
}

/** Some also tell whether they have joined it: `r600BleApi`, `ql461eBleApi`. */
export interface WifiJoiningApi extends WifiSetupApi {
  /** 2: it has. What else it may say isn't known. */
  getWifiStatus: Operation<{ deviceType: number }, { status: number }>
}

/** Beds with a sensor for each side. */
export interface SensorsApi {
  /** `num` is the side, 0 left and 1 right; `connectState` 1 when its sensor is there. */
  querySensorState: Operation<{ deviceType: number; deviceId: string; num: number }, { connectState: number }>
}

/** `r645wBleApi` */
export interface BeddingModuleApi extends WifiJoiningApi, SensorsApi {}

export const wifiSetup: Readers<WifiJoiningApi> = {
  getDeviceInfo: deviceInfo,
  getWifiStatus: record({ status: number }),
}
export const sensors: Readers<SensorsApi> = { querySensorState: record({ connectState: number }) }
