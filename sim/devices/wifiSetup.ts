/*
 * Answers what a phone asks a monitor over Bluetooth. The tables build on one another by
 * spreading: device information, then Wi-Fi setup, then the state of a side's sensor. Setup hands
 * the server and the network to the device's `wifi`, whose status later tells how joining went.
 */
import type {
  BeddingModuleApi,
  BluetoothApi,
  BluetoothDeviceInfo,
  WifiSetupApi,
} from '../../src/platform/kit/bluetoothApi'
import type { Commands } from './commands'
import type { Monitor } from './monitor'
import type { Identity } from './wifiDevice'

/** "1.05" is also 1 and 5, and 105. */
function deviceInfo({ deviceId, deviceName, deviceType, deviceMac, version }: Identity): BluetoothDeviceInfo {
  // The minor part needs two digits: "1.50" gives 150, but "1.5" would give 105, the same as
  // "1.05".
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

/** What every device says over Bluetooth. */
export const information: Commands<Monitor, BluetoothApi> = {
  getDeviceInfo: ({ state }) => deviceInfo(state),
}

/** How a phone nearby leads a monitor into the Wi-Fi. */
export const wifiSetup: Commands<Monitor, WifiSetupApi> = {
  ...information,
  // Has to arrive before joining ends, because that is when the server's address is compared with
  // the known ones.
  serverConfig: ({ wifi }, { ip, port }) => wifi.useServer(ip, port),
  wifiConfig: ({ wifi }, { ssid, password }) => wifi.useNetwork({ ssid, password }),
  getWifiStatus: ({ wifi }) => ({ status: wifi.status }),
}

export const beddingModule: Commands<Monitor, BeddingModuleApi> = {
  ...wifiSetup,
  // A `num` without a side answers 0 instead of throwing.
  querySensorState: ({ state }, { num }) => ({ connectState: Number(state.sides[num]?.sensor ?? false) }),
}
