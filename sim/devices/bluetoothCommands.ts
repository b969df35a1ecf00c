import type { BluetoothApi, WifiSetupApi } from '../../src/platform/kit/bluetoothApi'
import type { Family } from './commands'
import type { Device } from './device'

/** What every device says over Bluetooth. */
export const nearby: Family<Device, BluetoothApi> = {
  commands: {
    getDeviceInfo({ state: { deviceId, deviceName, deviceType, deviceMac, version } }) {
      // "1.05" is also 1 and 5, and 105.
      const [softMajor, softMinor] = version.split('.').map(Number)
      const versions = { softVersion: version, currVersion: version, deviceVersion: version }
      const numbers = { softMajor, softMinor, currentVersion: softMajor * 100 + softMinor }
      return { deviceId, deviceName, deviceType, deviceMac, ...versions, ...numbers }
    },
  },
  registrations: {},
}

/** How a phone nearby leads a device into the Wi-Fi. */
export const wifiSetup: Family<Device, WifiSetupApi> = {
  commands: {
    ...nearby.commands,
    serverConfig: ({ wifi }, { ip, port }) => wifi.useServer(ip, port),
    wifiConfig: ({ wifi }, { ssid, password }) => wifi.useNetwork({ ssid, password }),
    getWifiStatus: ({ wifi }) => ({ status: wifi.status }),
  },
  registrations: {},
}
