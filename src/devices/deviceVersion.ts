import { api } from '../platform/server/client'
import type { BoundDevice } from '../platform/server/deviceRecords'
import { useRoot } from '../store/root'
import { saveDeviceList } from '../store/savedDevices'

const numberOf = (version = '') => parseFloat(version)

export const versionOf = ({ deviceType }: BoundDevice) => useRoot().getDevice(deviceType)?.deviceVersion ?? ''

export const isUpToDate = (device: BoundDevice, newest: string) => numberOf(versionOf(device)) >= numberOf(newest)

/**
 * Stores the version that a Bluetooth device has reported. If it is new, the phone tells the server, which can't ask
 * itself.
 */
export function noteVersion(device: BoundDevice, deviceVersion: string) {
  const { deviceId, deviceName, deviceType } = device
  const store = useRoot()
  if (!numberOf(deviceVersion) || !store.hasDevice(deviceType)) return
  store.toldVersions[deviceId] = deviceVersion
  if (numberOf(versionOf(device)) === numberOf(deviceVersion)) return
  store.UPDATE_DEVICE({ deviceName, deviceType, deviceVersion })
  saveDeviceList()
  api.uploadDeviceVersion({ deviceId, deviceType, deviceVersion })
}

/** A device as the server lists it, which may not have heard of its newest version yet. */
export function withToldVersion(device: BoundDevice): BoundDevice {
  const deviceVersion = useRoot().toldVersions[device.deviceId]
  return numberOf(deviceVersion) > numberOf(device.deviceVersion) ? { ...device, deviceVersion } : device
}
