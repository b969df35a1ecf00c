import type { SceneRole } from '../../src/platform/server/deviceRecords'
import type { Ground } from '../ground'
import { remember } from '../memory'
import { modelOf } from '../models'
import { dateAndTime } from './time'

const PHONE = -1

export type Settings = Record<string, string | number>

interface Scene {
  createDate: string
  updateDate: string
  roles: SceneRole[]
  /** The settings of each device, by its id. */
  settings: Record<string, Settings>
}

const role = (deviceRole: SceneRole['deviceRole'], deviceType: number, deviceId: string): SceneRole => ({
  deviceId,
  deviceRole,
  deviceType,
  sceneId: 100,
  sceneSubId: 0,
})

const aid = {
  sceneSubId: 0,
  sleepAidingflag: 1,
  aidingTime: 30,
  musicFlag: 1,
  musicSeqid: 1,
  musicFrom: 0,
  musicType: 1,
  musicPlayType: 0,
  volum: -1,
  smartStopFlag: 1,
}
const light = { volum: 8, lightFlag: 1, lightIntensity: 60, lightRGB: '255,104,11', lightW: 0 }
const window = { startHour: 22, startMinute: 0, endHour: 7, endMinute: 0 }

/** The settings of a device until the user changes them. */
function defaultSettings(deviceType: number): Settings {
  if (modelOf(deviceType)?.clipOn) return window
  return deviceType === PHONE ? aid : { ...aid, ...light }
}

/** The sleep scene of each user: the roles of the devices at night, and their settings. */
export class Scenes {
  private readonly memory

  constructor(private readonly ground: Ground) {
    this.memory = remember(ground.memory, 'scenes', (): Record<number, Scene> => ({}))
  }

  /** The scene in the form of the server's answers. */
  record(userId: number) {
    const { createDate, updateDate, roles } = this.of(userId)
    const aids = roles.filter(({ deviceRole }) => deviceRole === 'sleepAid')
    const configs = aids.map(({ deviceId, deviceType }) => [
      `sleepAid-${deviceId}`,
      this.settings(userId, deviceId, Number(deviceType)),
    ])
    return {
      sceneBase: { sceneId: 100, createDate, updateDate, devices: roles },
      deviceConfigs: Object.fromEntries(configs),
    }
  }

  /** The id of the device that has this role. If it is the phone, it is the user's id. */
  deviceInRole = (userId: number, role: SceneRole['deviceRole']) =>
    this.of(userId).roles.find(({ deviceRole }) => deviceRole === role)?.deviceId

  settings = (userId: number, deviceId: string, deviceType: number): Settings => ({
    sceneId: 100,
    deviceId,
    deviceType,
    ...defaultSettings(deviceType),
    ...this.of(userId).settings[deviceId],
  })

  setRole(
    userId: number,
    name: SceneRole['deviceRole'],
    { deviceId, deviceType }: { deviceId: string; deviceType: number },
  ) {
    const others = this.of(userId).roles.filter(({ deviceRole }) => deviceRole !== name)
    this.setRoles(userId, [role(name, deviceType, deviceId), ...others])
  }

  setRoles(userId: number, roles: SceneRole[]) {
    Object.assign(this.of(userId), { roles, updateDate: dateAndTime(this.ground.clock.now()) })
  }

  configure(userId: number, deviceId: string, settings: Settings) {
    const scene = this.of(userId)
    scene.settings[deviceId] = { ...scene.settings[deviceId], ...settings }
  }

  forget(userId: number) {
    delete this.memory[userId]
  }

  private of(userId: number): Scene {
    const now = dateAndTime(this.ground.clock.now())
    this.memory[userId] ??= {
      createDate: now,
      updateDate: now,
      // For a new user the phone has both roles.
      roles: [role('monitor', PHONE, String(userId)), role('sleepAid', PHONE, String(userId))],
      settings: {},
    }
    return this.memory[userId]
  }
}
