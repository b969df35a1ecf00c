import { advertisedAddress, parseDeviceName } from '../../platform/kit/bluetoothAnswers'
import type { FoundDevice } from '../../platform/kit/bluetoothApi'
import type { BoundDevice } from '../kinds/boundDevice'
import { DEVICE_TYPE_KM350 } from '../kinds/codes'
import { getDeviceType, getDeviceTypeByWiFiName } from '../kinds/registry'
import { useRoot } from '../store/root'

/** A device that lies nearby and may become the user's. */
export interface NewDevice extends Omit<BoundDevice, 'deviceId'> {
  /** Where the phone reaches it over Bluetooth. */
  address?: string
}

export function readNewDevice(found: FoundDevice): NewDevice {
  const { deviceId: address, name } = found
  // The latex pillow has a name of its own on the air.
  if (getDeviceType(name) === DEVICE_TYPE_KM350) {
    return { deviceName: name, deviceType: DEVICE_TYPE_KM350, macAddr: advertisedAddress(found), address }
  }
  const deviceName = parseDeviceName(found)
  return { deviceName, deviceType: getDeviceType(deviceName), address }
}

/** A device that waits in the network that it has opened. */
export const readNetwork = (ssid: string): NewDevice => ({
  deviceName: ssid,
  deviceType: getDeviceTypeByWiFiName(ssid),
})

/** Not everybody who knows a device knows its address. */
export const isSame = (one: NewDevice, other: NewDevice) =>
  one.deviceName === other.deviceName && (!one.macAddr || !other.macAddr || one.macAddr === other.macAddr)

/** What is the user's already needs nobody to bring it home. */
export const isOwn = ({ deviceName, macAddr }: NewDevice) =>
  useRoot().deviceList.some((own) => own.deviceName === deviceName || (macAddr && own.macAddr === macAddr))
