import type { DeviceInfoApi, InfoCall, WifiJoiningApi } from '../../src/platform/kit/bluetoothApi'
import type { FirmwareApi, PillowFirmwareApi } from '../../src/platform/kit/firmware'
import type { Commands, Family } from './commands'
import type { Device } from './device'
import type { Network } from './wifi'

/** The fields that each operation certainly returns. A terse device returns no others. */
const certainFields = {
  getDeviceInfo: ['deviceId', 'hardMajor', 'hardMinor', 'softMajor', 'softMinor'],
  getSystemInfo: ['deviceId', 'deviceMac', 'currentVersion'],
  getDeviceSystemInfo: ['deviceId', 'deviceName', 'softMajor', 'softMinor'],
}

const identify =
  (question: InfoCall) =>
  ({ terse, state: { deviceId, deviceName, deviceType, deviceMac, version } }: Device) => {
    // The same version "1.05" is also given as 1 and 5, and as 105.
    const [softMajor, softMinor] = version.split('.').map(Number)
    const versions = { softVersion: version, currVersion: version, deviceVersion: version }
    const [hardMajor, hardMinor] = [1, 0]
    const numbers = { softMajor, softMinor, currentVersion: softMajor * 100 + softMinor }
    const info = { deviceId, deviceName, deviceType, deviceMac, hardMajor, hardMinor, ...versions, ...numbers }
    const told = Object.entries(info).filter(([name]) => !terse || certainFields[question].includes(name))
    return Object.fromEntries(told) as typeof info
  }

/** Every Bluetooth device tells its identity. The name of the operation differs by family. */
export const nearby: Commands<Device, DeviceInfoApi<InfoCall>> = {
  getDeviceInfo: identify('getDeviceInfo'),
  getSystemInfo: identify('getSystemInfo'),
  getDeviceSystemInfo: identify('getDeviceSystemInfo'),
}

/** The network that a phone has sent. Its bytes are preferred, since they are exact. */
export function networkOf(sent: { ssid: string; ssidRaw?: number[]; password: string }): Network {
  const bytes = 'ssidRaw' in sent && sent.ssidRaw
  return { ssid: bytes ? new TextDecoder().decode(Uint8Array.from(bytes)) : sent.ssid, password: sent.password }
}

/** Connects a device to Wi-Fi over Bluetooth. */
export const wifiSetup: Family<Device, WifiJoiningApi> = {
  commands: {
    ...nearby,
    serverConfig: ({ wifi }, { ip, port }) => wifi.useServer(ip, port),
    wifiConfig: ({ wifi }, sent) => wifi.useNetwork(networkOf(sent)),
    getWifiStatus: ({ wifi }) => ({ status: wifi.status }),
  },
  registrations: {},
}

const twoDigits = (number: number) => String(number).padStart(2, '0')

/** Firmware updates of pillows over Bluetooth. */
export const pillowFirmware: Commands<Device, PillowFirmwareApi> = {
  sendUpdateSummery({ bluetoothUpdate }, sent) {
    const { hashCode, encryCrc = 0 } = { ...sent }
    const mark = hashCode ?? encryCrc
    const version = `${sent.softMajor}.${twoDigits(sent.softMinor)}`
    return { offset: bluetoothUpdate.announce({ version, length: sent.length, mark }) }
  },
  sendUpdateDetail: ({ bluetoothUpdate }, { offset, bufferArr }) => bluetoothUpdate.take(offset, bufferArr),
}

/** Firmware updates of clip-on monitors and lamps over Bluetooth. */
export const firmwareInPieces: Commands<Device, FirmwareApi> = {
  sendUpgradeSummary({ bluetoothUpdate }, { version, length, crcDes }) {
    bluetoothUpdate.announce({ version: (version / 100).toFixed(2), length, mark: crcDes })
  },
  sendUpgradeDetail: ({ bluetoothUpdate }, { offset, content }) => bluetoothUpdate.take(offset, content),
}
