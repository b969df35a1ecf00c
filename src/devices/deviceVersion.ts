import { api } from '../platform/server/client'
import type { BoundDevice } from '../platform/server/deviceRecords'
import { versionNumber } from '../platform/versionNumber'
import { useRoot } from '../store/root'

export const versionOf = ({ deviceType }: BoundDevice) => useRoot().getDevice(deviceType)?.deviceVersion ?? ''

export const isUpToDate = (device: BoundDevice, newest: string) =>
  versionNumber(versionOf(device)) >= versionNumber(newest)

/**
 * Stores the version that a Bluetooth device has reported. If it is new, the phone tells the server, which can't ask
 * itself.
 */
export function noteVersion(device: BoundDevice, deviceVersion: string) {
  const { deviceId, deviceName, deviceType } = device
  const store = useRoot()
  if (!versionNumber(deviceVersion) || !store.hasDevice(deviceType)) return
  store.toldVersions[deviceId] = deviceVersion
  if (versionNumber(versionOf(device)) === versionNumber(deviceVersion)) return
  store.UPDATE_DEVICE({ deviceName, deviceType, deviceVersion })
  api.uploadDeviceVersion({ deviceId, deviceType, deviceVersion })
}

/** A device as the server lists it, which may not have heard of its newest version yet. */
export function withToldVersion(device: BoundDevice): BoundDevice {
  const deviceVersion = useRoot().toldVersions[device.deviceId]
  return versionNumber(deviceVersion) > versionNumber(device.deviceVersion) ? { ...device, deviceVersion } : device
}
