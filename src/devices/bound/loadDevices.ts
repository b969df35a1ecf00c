import { keepTrying } from '../../platform/keepTrying'
import { api } from '../../platform/server/client'
import { useRoot } from '../../store/root'
import { getLastReportSummery } from '../history/reportMark'
import { getDeviceConfig, isMonitorDevice, isPhone } from '../kinds/registry'
import { hasServerTexts, refreshServerTexts } from '../kinds/serverTexts'
import { getSleepAidAndMonitorDevice } from '../scene/roles'
import { getSceneInfo, getSleepAidInfo, repairSceneRoles } from '../scene/scene'
import { setBedCount } from './bedCount'
import {
  doubtDevices,
  isListInDoubt,
  isListNew,
  LIST_TIMEOUT,
  refreshBoundDeviceUpgradeVersions,
  updateDeviceList,
} from './deviceList'

async function findNewFirmware() {
  await refreshBoundDeviceUpgradeVersions()
  const store = useRoot()
  const kinds = store.deviceList.map(({ deviceType }) => deviceType)
  store.showNewVersionList = kinds.filter(store.hasNewVersion)
}

/** One or two people may sleep in a two-sided bed. Without an answer the stored number stays. */
async function refreshBedCount(deviceId: string) {
  const answer = await api.getDeviceBindInfo({ deviceId })
  const { deviceInfo: bed } = answer.ok ? answer.data : {}
  if (bed?.useTypeFlag) setBedCount(deviceId, bed.useType)
}

function refreshBedCounts() {
  const beds = useRoot().deviceList.filter(({ deviceType }) => getDeviceConfig(deviceType).twoSided)
  return Promise.all(beds.map(({ deviceId }) => refreshBedCount(deviceId)))
}

async function loadDetails(devices: Promise<boolean>) {
  if (await devices) await Promise.all([findNewFirmware(), refreshBedCounts()])
}

/** The roles depend on both the devices and the scene. */
async function loadRoles(devices: Promise<boolean>, scene: Promise<boolean>) {
  const [hasDevices, hasScene] = await Promise.all([devices, scene])
  const isKnown = hasDevices && hasScene
  await repairSceneRoles(isKnown)
  await getSleepAidInfo()
  return isKnown
}

/**
 * Loads all about the user's devices that the home tabs need. Each request only waits for answers that it needs, and a
 * failed one doesn't stop the others.
 */
export async function commonCallWhenLogin() {
  const devices = updateDeviceList()
  const scene = getSceneInfo()
  const [isKnown] = await Promise.all([
    loadRoles(devices, scene),
    loadDetails(devices),
    refreshServerTexts(),
    getLastReportSummery(),
  ])
  useRoot().known = { devices: isKnown, names: hasServerTexts() }
  refreshing.start()
}

/**
 * Another phone may have changed the roles of the devices, or added the partner. Without an answer the old ones stay.
 */
function refreshDetails(devices: Promise<boolean>) {
  loadRoles(devices, getSceneInfo())
  devices.then((isLoaded) => isLoaded && refreshBoundDeviceUpgradeVersions())
  refreshBedCounts()
}

/** The main monitor has left the account, or another phone has added the first one. */
function lacksMainMonitor() {
  const { monitor } = getSleepAidAndMonitorDevice()
  return isPhone(monitor.deviceType) && useRoot().deviceList.some(({ deviceType }) => isMonitorDevice(deviceType))
}

/** The last try has failed. A slow server gets more time at the next one: the minute that all requests have. */
let hasFailed = false

/**
 * Loads the list of devices. With the first one since the user has come back, it also loads what else another phone may
 * have changed. Returns false if it is worth another try.
 */
async function refreshDevices() {
  const store = useRoot()
  if (!store.cookie.sid || isListNew()) return true
  // The log-in is still loading them, or the tabs do after a failure.
  if (!store.known.devices) return false
  const isFirstSinceReturn = !store.listedSinceReturn
  const devices = updateDeviceList(hasFailed ? undefined : LIST_TIMEOUT)
  if (isFirstSinceReturn) refreshDetails(devices)
  hasFailed = !(await devices)
  if (!isFirstSinceReturn && lacksMainMonitor()) refreshDetails(devices)
  return !hasFailed
}

/** Milliseconds after which the list is loaded again while the app stays open. */
const PAUSE = 600_000

// At each return of the user, whatever screen is open, and regularly after that.
const refreshing = keepTrying(refreshDevices, { onReturn: true, every: PAUSE })

/** Loads the list again, if it is old. One in doubt is being loaded already, or will be once the user is back. */
export const renewDevices = () => !isListInDoubt() && refreshing.renew()

/** A list that has just come is good enough, in milliseconds. */
const FRESH = 10_000

/** A device is back whose Bluetooth connection was lost. Meanwhile another phone could connect to it, and add it. */
export function noteReconnection() {
  // The first list since the user's return is still on its way.
  if (!useRoot().listedSinceReturn || isListNew(FRESH)) return
  doubtDevices()
  refreshing.renew()
}
