import { phone } from '../../platform/bridge/phone'
import { api } from '../../platform/server/client'
import { forThisLogin } from '../../platform/server/session'
import { letGoOf, letGoOfDevices, loadFamilies } from '../capabilities/controlsOf'
import type { BoundDevice } from '../kinds/boundDevice'
import { isSupportedDevice } from '../kinds/display'
import { useRoot } from '../store/root'
import { clearSavedDevices, saveDeviceList } from '../store/savedDevices'

async function fetchDevices(): Promise<BoundDevice[] | undefined> {
  const answer = await api.bindDeviceList()
  return answer.ok ? answer.data.filter(isSupportedDevice) : undefined
}

/** The server offers firmware by kind, not by device. */
async function withUpgradeInfo(listed: () => BoundDevice[], timeout?: number): Promise<BoundDevice[]> {
  const deviceIds = listed()
    .map(({ deviceId }) => deviceId)
    .join()
  const offers = await api.h5DevcieVersion({ deviceIds }, { timeout })
  // The list may have changed since the request.
  if (!offers.ok) return listed()
  return listed().map((device) => {
    const offer = offers.data.find(({ devType }) => devType === device.deviceType)
    return offer ? { ...device, upgradeInfo: offer } : device
  })
}

/** Removes a device that has left the account. */
export function dropDevice(device: BoundDevice) {
  letGoOf(device)
  useRoot().REMOVE_DEVICE(device)
  saveDeviceList()
}

async function keepDevices(devices: BoundDevice[]) {
  await forThisLogin(() => loadFamilies(devices))
  useRoot().deviceList = devices
  saveDeviceList()
}

/** Adds a device that was just bound. */
export async function addToList(device: BoundDevice) {
  await forThisLogin(() => loadFamilies([device]))
  useRoot().ADD_DEVICE(device)
  saveDeviceList()
}

/** Loads the user's devices from the server. If that fails, the old ones stay. */
export async function updateDeviceList(): Promise<boolean> {
  const devices = await fetchDevices()
  if (devices) await keepDevices(devices)
  return Boolean(devices)
}

/** `timeout`: seconds. */
export const refreshBoundDeviceUpgradeVersions = async (timeout?: number) =>
  keepDevices(await withUpgradeInfo(() => useRoot().deviceList, timeout))

/** Loads devices and firmware offers together, so that no device is shown without its offer. */
export async function refreshBoundDeviceList(): Promise<boolean> {
  const devices = await fetchDevices()
  if (devices) await keepDevices(await withUpgradeInfo(() => devices))
  return Boolean(devices)
}

/** Removes all devices at a log-out, without waiting for their answers. */
export function clearLocalDeviceList() {
  const store = useRoot()
  letGoOfDevices()
  for (const { deviceName } of store.deviceList) phone.ask('ble/disconnect', { deviceName, timeout: 10 })
  store.deviceList = []
  clearSavedDevices()
}
