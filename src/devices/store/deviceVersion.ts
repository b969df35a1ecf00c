import { api } from '../../platform/server/client'
import type { BoundDevice } from '../kinds/boundDevice'
import { keepList } from './keptList'
import { useRoot } from './root'

const numberOf = (version = '') => parseFloat(version)

export const versionOf = ({ deviceType }: BoundDevice) => useRoot().getDevice(deviceType)?.deviceVersion ?? ''

export const isUpToDate = (device: BoundDevice, newest: string) => numberOf(versionOf(device)) >= numberOf(newest)

/** A device nearby has told what runs on it. Only the phone can tell the server, and it does so once. */
export function noteVersion(device: BoundDevice, deviceVersion: string) {
  const { deviceId, deviceName, deviceType } = device
  const store = useRoot()
  if (
    !numberOf(deviceVersion) ||
    !store.hasDevice(deviceType) ||
    numberOf(versionOf(device)) === numberOf(deviceVersion)
  )
    return
  store.UPDATE_DEVICE({ deviceName, deviceType, deviceVersion })
  keepList()
  api.uploadDeviceVersion({ deviceId, deviceType, deviceVersion })
}
