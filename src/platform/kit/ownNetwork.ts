import { id, number, record } from '../read'
import type { FinalOperation, Operation, Readers } from './operation'

const device = record({
  deviceId: id,
  deviceName: '',
  deviceType: number,
  /** The version times 100. */
  currVersion: 0,
})

/** The operations of a device in its own network, which it opens until it has joined the Wi-Fi at home. */
export interface OwnNetworkApi {
  getDeviceInfo: Operation<
    { deviceId: ''; deviceType: number },
    { deviceId: string; deviceName: string; deviceType: number; currVersion: number }
  >
  getDeviceMAC: Operation<object, { macAddr: string }>
  setServerAddress: Operation<{ address: string; port: number }>
  wifiConfig: FinalOperation<{ ssid: string; ssidRaw?: number[]; password: string; ipAllocType: 0 }>
}

export const ownNetwork: Readers<OwnNetworkApi> = { getDeviceInfo: device, getDeviceMAC: record({ macAddr: '' }) }
