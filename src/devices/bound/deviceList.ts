import { onForegroundChange, phone } from '../../platform/bridge/phone'
import { api } from '../../platform/server/client'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { forThisLogin } from '../../platform/server/session'
import { MS_PER_MINUTE } from '../../platform/time/units'
import { useRoot } from '../../store/root'
import { letGoOf, letGoOfDevices, loadFamilies } from '../capabilities/controlsOf'
import type { NightEnd } from '../capabilities/monitor'
import { withToldVersion } from '../deviceVersion'
import { noteArrival, noteDevices, noteLoss } from '../history/ownNights'
import { isSupportedDevice } from '../kinds/display'

/**
 * Devices are sold, lent and shared, and only the server tells the phone. So the list has an age, in milliseconds: an older
 * one is asked for again before it decides anything.
 */
const MAX_AGE = MS_PER_MINUTE

/** Counts the requests for the list. */
let requests = 0
/** The last request before the devices may have changed: its list doesn't show that. */
let outdated = 0
/** The newest list from the server: the number of its request, and when it came. */
let newest = { request: 0, at: 0 }

/** The server has just listed the devices, and nothing may have changed since. */
export const isListNew = () =>
  useRoot().devicesCertainSince > 0 && newest.request > outdated && Date.now() - newest.at < MAX_AGE

/** Call it when somebody else may have got a device meanwhile. */
export function doubtList() {
  outdated = requests
}

/** After the user was away, nothing that the phone knows about the devices is certain. */
onForegroundChange((isBack) => {
  if (isBack) doubtList()
  useRoot().devicesCertainSince = 0
})

/** `timeout`: seconds. */
async function fetchDevices(timeout?: number): Promise<{ request: number; devices: BoundDevice[] } | undefined> {
  const request = ++requests
  const answer = await api.bindDeviceList(undefined, { timeout })
  if (!answer.ok) return undefined
  const devices = answer.data.filter(isSupportedDevice)
  await forThisLogin(() => loadFamilies(devices))
  return request > outdated ? { request, devices } : fetchDevices(timeout)
}

/** Removes a device that has left the account. `since`: when it did, in epoch seconds, if the phone knows that. */
export function dropDevice(device: BoundDevice, since?: number) {
  doubtList()
  letGoOf(device)
  noteLoss(device, since)
  useRoot().REMOVE_DEVICE(device)
}

/** Adds a device that was just bound. */
export async function addToList(device: BoundDevice) {
  await forThisLogin(() => loadFamilies([device]))
  doubtList()
  noteArrival(device)
  useRoot().ADD_DEVICE(device)
}

/** Loads the user's devices from the server. If that fails, the old ones stay, and it returns false. */
export async function updateDeviceList(timeout?: number): Promise<boolean> {
  const list = await fetchDevices(timeout)
  if (!list) return false
  const { request, devices } = list
  // A later request was answered first.
  if (request < newest.request) return true
  const store = useRoot()
  const listed = new Set(devices.map(({ deviceId }) => deviceId))
  for (const former of store.deviceList) if (!listed.has(former.deviceId)) letGoOf(former)
  noteDevices(devices)
  const { getDevice } = store
  store.deviceList = devices.map((device) =>
    withToldVersion({ ...device, upgradeInfo: getDevice(device.deviceType)?.upgradeInfo }),
  )
  newest = { request, at: Date.now() }
  store.devicesCertainSince ||= newest.at
  return true
}

/** The server offers firmware by kind, not by device. `timeout`: seconds. Returns false if the request fails. */
export async function refreshBoundDeviceUpgradeVersions(timeout?: number): Promise<boolean> {
  const store = useRoot()
  const deviceIds = store.deviceList.map(({ deviceId }) => deviceId).join()
  const offers = await api.h5DevcieVersion({ deviceIds }, { timeout })
  if (!offers.ok) return false
  // The list may have changed since the request.
  store.deviceList = store.deviceList.map((device) => {
    const offer = offers.data.find(({ devType }) => devType === device.deviceType)
    return offer ? { ...device, upgradeInfo: offer } : device
  })
  return true
}

/** Loads the devices and then their firmware offers. Returns false if either fails. */
export const refreshBoundDeviceList = async () => (await updateDeviceList()) && refreshBoundDeviceUpgradeVersions()

/** Seconds that a sync waits for the list. While a phone wakes up, an answer often gets lost. */
export const LIST_TIMEOUT = 15

/**
 * Call it before the app ends a recording or fetches nights: another user may have the monitor now, or another side of the
 * bed. Returns why that isn't allowed, or `undefined` if the server has said that the monitor is still the user's. The
 * store then also has the user's side. If the server doesn't answer now, what it has said since the user came back holds.
 */
export async function findObstacle({ deviceId }: BoundDevice): Promise<NightEnd | undefined> {
  const store = useRoot()
  if (!isListNew() && !(await updateDeviceList(LIST_TIMEOUT)) && !store.devicesCertainSince) return 'serverAway'
  return store.deviceList.some((own) => own.deviceId === deviceId) ? undefined : 'monitorAway'
}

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
