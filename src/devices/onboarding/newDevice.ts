import { advertisedAddress, parseDeviceName } from '../../platform/kit/bluetoothAnswers'
import type { FoundDevice } from '../../platform/kit/bluetoothApi'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { useRoot } from '../../store/root'
import { DEVICE_TYPE_KM350 } from '../kinds/codes'
import { getDeviceType, getDeviceTypeByWiFiName } from '../kinds/registry'

/** A device that was found and can be added. */
export interface NewDevice extends Omit<BoundDevice, 'deviceId'> {
  /** The address for connecting over Bluetooth. */
  address?: string
}

export function readNewDevice(found: FoundDevice): NewDevice {
  const { deviceId: address, name } = found
  // The latex pillow advertises a name instead of its serial number.
  if (getDeviceType(name) === DEVICE_TYPE_KM350) {
    return { deviceName: name, deviceType: DEVICE_TYPE_KM350, macAddr: advertisedAddress(found), address }
  }
  const deviceName = parseDeviceName(found)
  return { deviceName, deviceType: getDeviceType(deviceName), address }
}

/** A device that has opened this network for its set-up. */
export const readNetwork = (ssid: string): NewDevice => ({
  deviceName: ssid,
  deviceType: getDeviceTypeByWiFiName(ssid),
})

/** The addresses only count if both are known. */
export const isSameDevice = (one: NewDevice, other: NewDevice) =>
  one.deviceName === other.deviceName && (!one.macAddr || !other.macAddr || one.macAddr === other.macAddr)

/** Whether the device is in the user's account already. */
export const isOwn = ({ deviceName, macAddr }: NewDevice) =>
  useRoot().deviceList.some((own) => own.deviceName === deviceName || (macAddr && own.macAddr === macAddr))
