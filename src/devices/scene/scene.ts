import { api, type Caller } from '../../platform/server/client'
import type { SleepScene } from '../../platform/server/deviceRecords'
import type { DeviceKindCode } from '../kinds/codes'
import { isPhone } from '../kinds/predicates'
import { interConnectMatch, isMonitorDevice } from '../kinds/registry'
import { sortedAidDeviceList, sortedMonitorDeviceList } from '../kinds/selection'
import { useRoot } from '../store/root'
import {
  getSleepAidAndMonitorDevice,
  phoneDevice,
  type RoleHolder,
  roleEntry,
  SCENE,
  storedScene,
  storeScene,
} from './roles'

function keepScene(scenes: SleepScene[]): boolean {
  const scene = scenes.find(({ sceneBase }) => sceneBase.sceneId === SCENE)
  if (scene) storeScene(scene)
  return Boolean(scene)
}

const withRoles = (monitor: RoleHolder, sleepAid: RoleHolder) => ({
  sceneId: SCENE,
  devices: [roleEntry(monitor, 'monitor'), roleEntry(sleepAid, 'sleepAid')],
})

/** A monitor works only with the sleep aids that it can switch. Without one of them the phone takes the role. */
function matchingAid({ deviceType: monitor }: RoleHolder, wanted: RoleHolder): RoleHolder {
  const matches = (aid: RoleHolder) => interConnectMatch(monitor, aid.deviceType)
  if (matches(wanted)) return wanted
  return sortedAidDeviceList(useRoot().deviceList).find(matches) ?? phoneDevice()
}

/** Gives both roles away. Tells whether the server took them; if not, they stay with those who held them. */
export async function updateSceneInfo(monitor: RoleHolder, sleepAid: RoleHolder): Promise<boolean> {
  const scene = withRoles(monitor, matchingAid(monitor, sleepAid))
  const answer = await api.updateSceneInfo({ scene })
  if (!answer.ok) return false
  if (answer.data) return keepScene(answer.data)
  storeScene({ ...storedScene(), sceneBase: scene })
  return true
}

/** A new device takes the role that the phone only stands in for. */
export async function takeFreeRole(device: RoleHolder) {
  const [sleepAid, monitor] = getSleepAidAndMonitorDevice()
  if (isPhone(monitor.deviceType) && isMonitorDevice(device.deviceType)) await updateSceneInfo(device, sleepAid)
  const canHelp = interConnectMatch(monitor.deviceType, device.deviceType)
  if (isPhone(sleepAid.deviceType) && canHelp) await updateSceneInfo(monitor, device)
}

/** A new account starts with one device, under its own login. The phone's user keeps the scene that is there. */
export const updateSceneMonitorDevice4NewUser = (device: RoleHolder, as: Caller) =>
  api.updateSceneInfo({ scene: { sceneId: SCENE, devices: [roleEntry(device, 'monitor')] } }, { as })

/** Bound devices take the roles that the phone holds. Answers them if there were any to take. */
function fillRoles() {
  const [sleepAid, monitor] = getSleepAidAndMonitorDevice()
  const first = useRoot().deviceList.find(({ deviceType }) => isMonitorDevice(deviceType))
  const newMonitor = isPhone(monitor.deviceType) && first ? first : monitor
  const newAid = isPhone(sleepAid.deviceType) ? matchingAid(newMonitor, sleepAid) : sleepAid
  if (newMonitor === monitor && newAid.deviceType === sleepAid.deviceType) return
  storeScene({ ...storedScene(), sceneBase: withRoles(newMonitor, newAid) })
  return { monitor: newMonitor, sleepAid: newAid }
}

/**
 * A device has left the account: the next one that can do it takes its role, or else the phone. It is so on this phone
 * whatever the server says.
 */
export async function handOnRoles(
  gone: DeviceKindCode,
  [sleepAid, monitor]: [sleepAid: RoleHolder, monitor: RoleHolder],
) {
  if (gone !== sleepAid.deviceType && gone !== monitor.deviceType) return
  const [next = phoneDevice()] = gone === monitor.deviceType ? sortedMonitorDeviceList(useRoot().deviceList) : [monitor]
  const aid = matchingAid(next, gone === sleepAid.deviceType ? phoneDevice() : sleepAid)
  storeScene({ ...storedScene(), sceneBase: withRoles(next, aid) })
  await updateSceneInfo(next, aid)
}

/** Tells whether the server has answered. It may know of no roles yet. */
export async function getSceneInfo(): Promise<boolean> {
  const answer = await api.sceneInfo()
  if (answer.ok) keepScene(answer.data)
  return answer.ok
}

/**
 * Fills the empty roles, always on this phone. The server only hears of it when it has told what it knows: it may hold a
 * choice of the user that could not be read just now.
 */
export async function repairSceneRoles(isKnown: boolean) {
  const filled = fillRoles()
  if (isKnown && filled) await updateSceneInfo(filled.monitor, filled.sleepAid)
}

/** How the sleep aid ends: once the user sleeps, or after some minutes. */
export async function getSleepAidInfo() {
  const [{ deviceId, deviceType }] = getSleepAidAndMonitorDevice()
  const answer = await api.sceneDeviceConfig({ deviceId, deviceType })
  const settings = answer.ok && answer.data.find(({ sceneId }) => sceneId === SCENE)
  if (!settings) return
  const store = useRoot()
  const { sleepAidingflag, aidingTime: sleepAidTime = store.sleepConfig.sleepAidTime } = settings
  store.sleepConfig = { sleepFlag: sleepAidingflag === 1, sleepAidTime }
}
