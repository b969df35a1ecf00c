import type { BoundDevice, SceneRole, SleepScene } from '../../platform/server/deviceRecords'
import { useRoot } from '../../store/root'
import { DEVICE_TYPE_PHONE } from '../kinds/codes'
import { isPhone } from '../kinds/registry'

/** The scene pairs a monitor with a sleep aid. Each user has one, with this number. */
export const SCENE = 100

type Role = SceneRole['deviceRole']
export type RoleHolder = Pick<BoundDevice, 'deviceId' | 'deviceType'>
export type RoleHolders = Record<Role, RoleHolder>

export function storeScene(scene: SleepScene) {
  useRoot().sleepScene = scene
}

export const roleEntry = ({ deviceId, deviceType }: RoleHolder, deviceRole: Role): SceneRole => ({
  deviceId,
  deviceRole,
  deviceType,
  sceneId: SCENE,
  sceneSubId: 0,
})

/** The phone has the role of a device that the user lacks. */
export function phoneDevice(): BoundDevice {
  const { userId } = useRoot().user
  return { deviceId: userId, deviceName: userId, deviceType: DEVICE_TYPE_PHONE }
}

/** The bound devices for a role; `undefined` for one that has left the account. */
function holders(role: Role) {
  return useRoot()
    .sleepScene.sceneBase.devices.filter(({ deviceRole, deviceType }) => deviceRole === role && !isPhone(deviceType))
    .map(({ deviceType }) => useRoot().getDevice(deviceType))
}

/**
 * The devices that have the roles now. The phone takes the role of a removed sleep aid, the next monitor that of a
 * removed one.
 */
export function getSleepAidAndMonitorDevice(): Record<Role, BoundDevice> {
  const [sleepAid] = holders('sleepAid')
  const monitor = holders('monitor').find(Boolean)
  return { sleepAid: sleepAid ?? phoneDevice(), monitor: monitor ?? phoneDevice() }
}
