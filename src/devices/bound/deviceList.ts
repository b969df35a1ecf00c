import { onForegroundChange, phone } from '../../platform/bridge/phone'
import { api } from '../../platform/server/client'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { forThisLogin } from '../../platform/server/session'
import { isWithin } from '../../platform/time/clock'
import { MS_PER_MINUTE } from '../../platform/time/units'
import { useRoot } from '../../store/root'
import { letGoOf, letGoOfDevices, loadFamilies } from '../capabilities/controlsOf'
import type { NightEnd } from '../capabilities/monitor'
import { withToldVersion } from '../deviceVersion'
import { noteArrival, noteDeparture, noteDevices } from '../history/ownNights'
import { isSupportedDevice } from '../kinds/display'

/** Counts the requests for the list. */
let requests = 0
/** Lists up to this request no longer count: the devices have changed since, or the list of this request has come. */
let lastOutdated = 0

/** Devices are sold, lent and shared, and only the server tells the phone. Call it when that may have happened. */
export function doubtDevices() {
  lastOutdated = requests
  useRoot().devicesListedAt = 0
}

// After the user was away, nothing that the phone knows about the devices is certain.
onForegroundChange(() => {
  doubtDevices()
  useRoot().listedSinceReturn = 0
})

// The store has two times: `devicesListedAt` is that of the last list, and 0 as soon as somebody else may have got a
// device. `listedSinceReturn` is that of the first list since the user has come back to the app, and 0 before it.

export const isListInDoubt = () => !useRoot().devicesListedAt

/** Whether the server has listed the devices within this time, in milliseconds. */
export const isListNew = (age = MS_PER_MINUTE) => isWithin(age, useRoot().devicesListedAt)

/** Removes a device that has left the account. `since`: when it did, in epoch seconds, if the phone knows that. */
export function dropDevice(device: BoundDevice, since?: number) {
  lastOutdated = requests
  letGoOf(device)
  noteDeparture(device, since)
  useRoot().REMOVE_DEVICE(device)
}

/** Adds a device that was just bound. */
export async function addToList(device: BoundDevice) {
  await forThisLogin(() => loadFamilies([device]))
  lastOutdated = requests
  noteArrival(device)
  useRoot().ADD_DEVICE(device)
}

/**
 * Loads the user's devices from the server. If that fails, the old ones stay, and it returns false. `timeout`: seconds.
 */
export async function updateDeviceList(timeout?: number): Promise<boolean> {
  const store = useRoot()
  const request = ++requests
  const answer = await api.bindDeviceList(undefined, { timeout })
  if (!answer.ok) return false
  const devices = answer.data.filter(isSupportedDevice)
  await forThisLogin(() => loadFamilies(devices))
  // The devices have changed since this request, so its answer doesn't count. The server is asked again, unless the
  // last list is new.
  if (request <= lastOutdated) return isListNew() || updateDeviceList(timeout)
  lastOutdated = request
  const listed = new Set(devices.map(({ deviceId }) => deviceId))
  for (const former of store.deviceList) if (!listed.has(former.deviceId)) letGoOf(former)
  noteDevices(devices)
  const { getDevice } = store
  store.deviceList = devices.map((device) =>
    withToldVersion({ ...device, upgradeInfo: getDevice(device.deviceType)?.upgradeInfo }),
  )
  store.devicesListedAt = Date.now()
  store.listedSinceReturn ||= store.devicesListedAt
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
 * Call it before the app ends a recording or fetches nights: another user may have the monitor now, or another side of
 * the bed. Returns why that isn't allowed, or `undefined` if the server has just said that the monitor is still the
 * user's. The store then also has the user's side.
 */
export async function findObstacle({ deviceId }: BoundDevice): Promise<NightEnd | undefined> {
  // A slow server gets more time at the second try.
  const isKnown = isListNew() || (await updateDeviceList(LIST_TIMEOUT)) || (await updateDeviceList(2 * LIST_TIMEOUT))
  if (!isKnown) return 'serverAway'
  return useRoot().deviceList.some((own) => own.deviceId === deviceId) ? undefined : 'monitorAway'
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
