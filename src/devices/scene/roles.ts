import { ref } from 'vue'
import { type SceneRole, type SleepScene, scene } from '../../platform/server/deviceRecords'
import { local } from '../../platform/storage/local'
import type { BoundDevice } from '../kinds/boundDevice'
import { DEVICE_TYPE_PHONE } from '../kinds/codes'
import { isPhone } from '../kinds/predicates'
import { useRoot } from '../store/root'

/** The scene pairs a monitor with a sleep aid. Each user has this one; the phone keeps a copy of the server's. */
export const SCENE = 100
const KEY = 'sleep_scene_info'

type Role = SceneRole['deviceRole']
export type RoleHolder = Pick<BoundDevice, 'deviceId' | 'deviceType'>

/** Whoever shows the roles follows them: an answer of the server may change them on any page. */
const changes = ref(0)

export function storedScene(): SleepScene {
  void changes.value
  return scene(local.get(KEY)) ?? { sceneBase: { sceneId: SCENE, devices: [] } }
}
export function storeScene(scene: SleepScene) {
  local.set(KEY, scene)
  changes.value++
}

export const roleEntry = ({ deviceId, deviceType }: RoleHolder, deviceRole: Role): SceneRole => ({
  deviceId,
  deviceRole,
  deviceType,
  sceneId: SCENE,
  sceneSubId: 0,
})

/** The phone stands in for a device that the user doesn't have. */
export function phoneDevice(): BoundDevice {
  const { userId } = useRoot().user
  return { deviceId: userId, deviceName: userId, deviceType: DEVICE_TYPE_PHONE }
}

/** For each kind that the scene names for a role the first bound device, or nothing when there is none any more. */
function holders(role: Role) {
  return storedScene()
    .sceneBase.devices.filter(({ deviceRole, deviceType }) => deviceRole === role && !isPhone(deviceType))
    .map(({ deviceType }) => useRoot().getDevice(deviceType))
}

/** Who holds the roles at this moment. A sleep aid that is gone leaves its role to the phone, a monitor to the next one. */
export function getSleepAidAndMonitorDevice(): [sleepAid: BoundDevice, monitor: BoundDevice] {
  const [sleepAid] = holders('sleepAid')
  const monitor = holders('monitor').find(Boolean)
  return [sleepAid ?? phoneDevice(), monitor ?? phoneDevice()]
}
