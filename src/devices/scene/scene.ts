import { api, type Caller } from '../../platform/server/client'
import type { SleepScene } from '../../platform/server/deviceRecords'
import { useRoot } from '../../store/root'
import type { DeviceKindCode } from '../kinds/codes'
import { interConnectMatch, isMonitorDevice, isPhone } from '../kinds/registry'
import { sortedAidDeviceList, sortedMonitorDeviceList } from '../kinds/selection'
import {
  getSleepAidAndMonitorDevice,
  phoneDevice,
  type RoleHolder,
  type RoleHolders,
  roleEntry,
  SCENE,
  storeScene,
} from './roles'

function keepScene(scenes: SleepScene[]): boolean {
  const scene = scenes.find(({ sceneBase }) => sceneBase.sceneId === SCENE)
  if (scene) storeScene(scene)
  return Boolean(scene)
}

const keepRoles = (sceneBase: SleepScene['sceneBase']) => storeScene({ ...useRoot().sleepScene, sceneBase })

const withRoles = ({ monitor, sleepAid }: RoleHolders) => ({
  sceneId: SCENE,
  devices: [roleEntry(monitor, 'monitor'), roleEntry(sleepAid, 'sleepAid')],
})

/** A monitor works only with the sleep aids that it can switch. Without one of them the phone takes the role. */
function matchingAid({ deviceType: monitor }: RoleHolder, wanted: RoleHolder): RoleHolder {
  const matches = (aid: RoleHolder) => interConnectMatch(monitor, aid.deviceType)
  if (matches(wanted)) return wanted
  return sortedAidDeviceList(useRoot().deviceList).find(matches) ?? phoneDevice()
}

/** Sets both roles once the server has them. Returns false if it refuses; the old roles then stay. */
export async function updateSceneInfo({ monitor, sleepAid }: RoleHolders): Promise<boolean> {
  const scene = withRoles({ monitor, sleepAid: matchingAid(monitor, sleepAid) })
  const answer = await api.updateSceneInfo({ scene })
  if (!answer.ok) return false
  if (answer.data) return keepScene(answer.data)
  keepRoles(scene)
  return true
}

/**
 * Sets both roles on this phone at once. They stay even if the server refuses them; the app sends them again after the
 * next login.
 */
function setRolesAtOnce(roles: RoleHolders) {
  keepRoles(withRoles(roles))
  return updateSceneInfo(roles)
}

/** A new device takes over the role that the phone had for lack of a device. */
export async function takeFreeRole(device: RoleHolder) {
  const { sleepAid, monitor } = getSleepAidAndMonitorDevice()
  if (isPhone(monitor.deviceType) && isMonitorDevice(device.deviceType)) {
    await setRolesAtOnce({ monitor: device, sleepAid: matchingAid(device, sleepAid) })
  } else if (isPhone(sleepAid.deviceType) && interConnectMatch(monitor.deviceType, device.deviceType)) {
    await setRolesAtOnce({ monitor, sleepAid: device })
  }
}

/** Sets the monitor of a new account, with that account's login. The signed-in user's scene stays. */
export const updateSceneMonitorDevice4NewUser = (device: RoleHolder, as: Caller) =>
  api.updateSceneInfo({ scene: { sceneId: SCENE, devices: [roleEntry(device, 'monitor')] } }, { as })

/** Gives the phone's roles to bound devices. Returns the new roles if any has changed. */
function fillRoles() {
  const { sleepAid, monitor } = getSleepAidAndMonitorDevice()
  const first = useRoot().deviceList.find(({ deviceType }) => isMonitorDevice(deviceType))
  const newMonitor = isPhone(monitor.deviceType) && first ? first : monitor
  const newAid = isPhone(sleepAid.deviceType) ? matchingAid(newMonitor, sleepAid) : sleepAid
  if (newMonitor === monitor && newAid.deviceType === sleepAid.deviceType) return
  const roles = { monitor: newMonitor, sleepAid: newAid }
  keepRoles(withRoles(roles))
  return roles
}

/** Gives the role of a removed device to the next one that is suitable, or else to the phone. */
export async function replaceInRoles(gone: DeviceKindCode, { sleepAid, monitor }: RoleHolders) {
  if (gone !== sleepAid.deviceType && gone !== monitor.deviceType) return
  const [nextMonitor = phoneDevice()] = sortedMonitorDeviceList(useRoot().deviceList)
  const newMonitor = gone === monitor.deviceType ? nextMonitor : monitor
  const newAid = matchingAid(newMonitor, gone === sleepAid.deviceType ? phoneDevice() : sleepAid)
  await setRolesAtOnce({ monitor: newMonitor, sleepAid: newAid })
}

/** Loads the roles. Returns false if the request fails. The server may have none yet. */
export async function getSceneInfo(): Promise<boolean> {
  const before = useRoot().sleepScene
  const answer = await api.sceneInfo()
  // A choice that the user has made meanwhile is newer.
  if (answer.ok && useRoot().sleepScene === before) keepScene(answer.data)
  return answer.ok
}

/**
 * Fills the empty roles on this phone. They are only sent to the server if its roles could be loaded before. Otherwise
 * they might overwrite the user's choice there.
 */
export async function repairSceneRoles(isKnown: boolean) {
  const filled = fillRoles()
  if (isKnown && filled) await updateSceneInfo(filled)
}

/** Loads how the sleep aid ends: once the user sleeps, or after some minutes. */
export async function getSleepAidInfo() {
  const {
    sleepAid: { deviceId, deviceType },
  } = getSleepAidAndMonitorDevice()
  const answer = await api.sceneDeviceConfig({ deviceId, deviceType })
  const settings = answer.ok && answer.data.find(({ sceneId }) => sceneId === SCENE)
  if (!settings) return
  const store = useRoot()
  const { sleepAidingflag, aidingTime: sleepAidTime = store.sleepConfig.sleepAidTime } = settings
  store.sleepConfig = { sleepFlag: sleepAidingflag === 1, sleepAidTime }
}
