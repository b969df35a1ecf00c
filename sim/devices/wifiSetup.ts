import type { BeddingModuleApi, BluetoothDeviceInfo } from '../../src/platform/kit/bluetoothApi'
import type { Commands } from './commands'
import type { Monitor } from './monitor'
import type { Identity } from './wifiDevice'

/** "1.05" is also 1 and 5, and 105. */
export function deviceInfo({ deviceId, deviceName, deviceType, deviceMac, version }: Identity): BluetoothDeviceInfo {
  const [softMajor, softMinor] = version.split('.').map(Number)
  return {
    deviceId,
    deviceName,
    deviceType,
    deviceMac,
    softMajor,
    softMinor,
    softVersion: version,
    currVersion: version,
    deviceVersion: version,
    currentVersion: softMajor * 100 + softMinor,
  }
}

/** How a phone nearby leads a monitor into the Wi-Fi. */
export const wifiSetup: Commands<Monitor, BeddingModuleApi> = {
  getDeviceInfo: ({ state }) => deviceInfo(state),
  serverConfig: ({ wifi }, { ip, port }) => wifi.useServer(ip, port),
  wifiConfig: ({ wifi }, { ssid, password }) => wifi.useNetwork({ ssid, password }),
  getWifiStatus: ({ wifi }) => ({ status: wifi.status }),
  querySensorState: ({ state }, { num }) => ({ connectState: Number(state.sides[num]?.sensor ?? false) }),
}
