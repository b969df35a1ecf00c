import { local } from '../platform/storage/local'
import { useRoot } from './root'

const KEY = 'user_device_list'

/** Stores the devices for the next launch, without the firmware offers, which are loaded again. */
export const saveDeviceList = () =>
  local.set(
    KEY,
    useRoot().deviceList.map(({ upgradeInfo: _, ...device }) => device),
  )

export const clearSavedDevices = () => local.set(KEY, '')
