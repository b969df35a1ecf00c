import { id, number, type Read, type Reader, record } from '../read'
import type { FinalOperation, Operation, Readers } from './operation'

/** The phone's own Bluetooth: `pillowBleApi`. In spite of that name it finds the devices of all families. */
export interface BluetoothAdapter {
  /** The code is 0 when Bluetooth is on. */
  initBle(nothing: undefined, ask: true, handler: (code: number) => void): void
  getBluetoothAdapterState(answer: (state: number) => void): void
  /** Returns an id for removing the listener. */
  onBluetoothAdapterStateChange(listener: (on: boolean) => void): number
  /** Calls `found` about twice a second for each device. The search ends when `found` returns true. */
  scanBleDevices(milliseconds: number | undefined, again: true, found: (device: FoundDevice) => unknown): void
  stopBluetoothDevicesDiscovery(): void
}

/** Bytes as the kit gives them: a list, or a buffer, which has no `length`. */
export type Bytes = ArrayLike<number> | ArrayBuffer
const bytes: Reader<Bytes> = (given) =>
  given && typeof given === 'object' && ('length' in given || 'byteLength' in given) ? (given as Bytes) : undefined

/** What a nearby device advertises. */
export const foundDevice = record({
  /** The address for connecting. */
  deviceId: id,
  name: '',
  /** The serial number, as ASCII. */
  advertisData: bytes,
})
export type FoundDevice = Read<typeof foundDevice>

/** The connection to one device. Each family adds its own operations. */
export interface BluetoothApi {
  connectDevice(
    deviceId: string,
    milliseconds: number | undefined,
    answer: (state: unknown) => void,
    kind?: number,
  ): void
  closeConnection(): void
  getConnectionState(): unknown
  /** Calls `listener` on each change of this device's connection. Returns an id for removing the listener. */
  onBLEConnectionStateChange(deviceId: string, listener: (state: unknown) => void): number
  removeConnectionStateListener(id: number): void
}

/** All families share this record, but each fills in other fields. */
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

/** The operation that returns a device's info. Its name differs by family. */
export type InfoCall = 'getDeviceInfo' | 'getSystemInfo' | 'getDeviceSystemInfo'
export type DeviceInfoApi<Call extends InfoCall> = Record<Call, Operation<{ deviceType?: number }, BluetoothDeviceInfo>>

export const info: Readers<DeviceInfoApi<InfoCall>> = {
  getDeviceInfo: deviceInfo,
  getSystemInfo: deviceInfo,
  getDeviceSystemInfo: deviceInfo,
}

/** Devices that need the user's id and the time before anything else. */
export interface LoginApi {
  /** `timezone`: seconds east of UTC. */
  login: Operation<{ userId: number; deviceId: string; timestamp: number; timezone: number }>
}

/** Devices that get their Wi-Fi settings over Bluetooth: `k650tvs3BleApi`, `td650wApi`. */
export interface WifiSetupApi extends BluetoothApi, DeviceInfoApi<'getDeviceInfo'> {
  serverConfig: Operation<{ deviceType: number; ip: string; port: number }>
  wifiConfig: FinalOperation<{ deviceType: number; ssid: string; ssidRaw?: number[]; password: string }>
}

/** Some also tell whether they have joined the Wi-Fi: `r600BleApi`, `ql461eBleApi`. */
export interface WifiJoiningApi extends WifiSetupApi {
  /** 2: joined. The other values are unknown. */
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
