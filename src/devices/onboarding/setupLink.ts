import {
  type BluetoothApi,
  type BluetoothDeviceInfo,
  type FoundDevice,
  type InfoCall,
  type WifiJoiningApi,
  wifiSetup,
} from '../../platform/kit/bluetoothApi'
import { BluetoothLink } from '../links/overBluetooth'
import { isSame, type NewDevice, readNewDevice } from './newDevice'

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
  if (current && isSame(current.device, device)) return current
  disconnect()
  const protocol = {
    api: api as () => WifiJoiningApi,
    readers: wifiSetup,
    infoCall: infoCall as 'getDeviceInfo',
    matches: (found: FoundDevice) => isSame(readNewDevice(found), device),
    logIn: async (_: WifiJoiningApi, info: BluetoothDeviceInfo) => {
      opened.info = info
      return true
    },
  }
  const opened: SetupLink = { device, link: new BluetoothLink({ ...device, deviceId: '' }, protocol, device.address) }
  current = opened
  return opened
}
