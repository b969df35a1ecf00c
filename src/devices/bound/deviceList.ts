import { phone } from '../../platform/bridge/phone'
import { api } from '../../platform/server/client'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { forThisLogin } from '../../platform/server/session'
import { useRoot } from '../../store/root'
import { letGoOf, letGoOfDevices, loadFamilies } from '../capabilities/controlsOf'
import { withToldVersion } from '../deviceVersion'
import { noteArrival, noteLoss } from '../history/ownNights'
import { isSupportedDevice } from '../kinds/display'

async function fetchDevices(): Promise<BoundDevice[] | undefined> {
  const answer = await api.bindDeviceList()
  return answer.ok ? answer.data.filter(isSupportedDevice) : undefined
}

/** The server offers firmware by kind, not by device. Returns `undefined` if the request fails. */
async function withUpgradeInfo(listed: () => BoundDevice[], timeout?: number): Promise<BoundDevice[] | undefined> {
  const deviceIds = listed()
    .map(({ deviceId }) => deviceId)
    .join()
  const offers = await api.h5DevcieVersion({ deviceIds }, { timeout })
  if (!offers.ok) return
  // The list may have changed since the request.
  return listed().map((device) => {
    const offer = offers.data.find(({ devType }) => devType === device.deviceType)
    return offer ? { ...device, upgradeInfo: offer } : device
  })
}

/** Counts the devices that this phone has added or removed. A list that was requested before doesn't show that. */
let changes = 0

/** Removes a device that has left the account. */
export function dropDevice(device: BoundDevice) {
  changes++
  letGoOf(device)
  noteLoss(device)
  useRoot().REMOVE_DEVICE(device)
}

/** Replaces the list with the loaded one, which is loaded again if it is out of date. Returns false if that fails. */
async function replaceList(load: () => Promise<BoundDevice[] | undefined>): Promise<boolean> {
  const before = changes
  const devices = await load()
  if (!devices) return false
  await forThisLogin(() => loadFamilies(devices))
  if (changes !== before) return replaceList(load)
  const store = useRoot()
  const listed = new Set(devices.map(({ deviceId }) => deviceId))
  for (const former of store.deviceList.filter(({ deviceId }) => !listed.has(deviceId))) {
    letGoOf(former)
    noteLoss(former)
  }
  store.deviceList = devices.map(withToldVersion)
  return true
}

/** Adds a device that was just bound. */
export async function addToList(device: BoundDevice) {
  await forThisLogin(() => loadFamilies([device]))
  changes++
  noteArrival(device)
  useRoot().ADD_DEVICE(device)
}

/** Loads the user's devices from the server. If that fails, the old ones stay. */
export const updateDeviceList = () => replaceList(fetchDevices)

/** `timeout`: seconds. */
export const refreshBoundDeviceUpgradeVersions = (timeout?: number) =>
  replaceList(() => withUpgradeInfo(() => useRoot().deviceList, timeout))

/** With the offers that the app knows already. */
function withKnownOffers(devices: BoundDevice[]) {
  const { getDevice } = useRoot()
  return devices.map((device) => ({ ...device, upgradeInfo: getDevice(device.deviceType)?.upgradeInfo }))
}

/** Loads devices and firmware offers together, so that no device is shown without its offer. */
export const refreshBoundDeviceList = () =>
  replaceList(async () => {
    const devices = await fetchDevices()
    return devices && ((await withUpgradeInfo(() => devices)) ?? withKnownOffers(devices))
  })

/** Leaves all devices to other phones, without waiting for their answers. */
export function disconnectDevices() {
  letGoOfDevices()
  for (const { deviceName } of useRoot().deviceList) phone.ask('ble/disconnect', { deviceName, timeout: 10 })
}

/** Removes all devices at a log-out. */
export function clearLocalDeviceList() {
  disconnectDevices()
  useRoot().deviceList = []
}
