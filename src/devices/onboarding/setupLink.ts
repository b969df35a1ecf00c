import {
  type BluetoothApi,
  type BluetoothDeviceInfo,
  type FoundDevice,
  type InfoCall,
  type WifiJoiningApi,
  wifiSetup,
} from '../../platform/kit/bluetoothApi'
import { BluetoothLink } from '../links/overBluetooth'
import { isSameDevice, type NewDevice, readNewDevice } from './newDevice'

interface SetupLink {
  device: NewDevice
  link: BluetoothLink<WifiJoiningApi>
  /** What the device has told about itself, once it is connected. */
  info?: BluetoothDeviceInfo
}

/** Adding a device takes several screens, and the link stays open between them. Only one device is added at a time. */
let current: SetupLink | undefined

/** Closes the link, so that the device can be found again. */
export function disconnect() {
  current?.link.end()
  current = undefined
}

/** The open link, if it is to this device; otherwise a new one. */
export function setupLinkTo(
  device: NewDevice,
  api: () => BluetoothApi,
  infoCall: InfoCall = 'getDeviceInfo',
): SetupLink {
  if (current && isSameDevice(current.device, device)) return current
  disconnect()
  const protocol = {
    api: api as () => WifiJoiningApi,
    readers: wifiSetup,
    infoCall: infoCall as 'getDeviceInfo',
    matches: (found: FoundDevice) => isSameDevice(readNewDevice(found), device),
    logIn: async (_: WifiJoiningApi, info: BluetoothDeviceInfo) => {
      setupLink.info = info
      return true
    },
  }
  const setupLink: SetupLink = {
    device,
    link: new BluetoothLink({ ...device, deviceId: '' }, protocol, device.address),
  }
  current = setupLink
  return setupLink
}
