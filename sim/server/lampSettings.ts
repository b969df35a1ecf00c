import { Refused } from '../faults'
import type { Ground } from '../ground'
import { remember } from '../memory'
import { dateAndTime } from './time'

const AWAY = 1013

/** An alarm as the server keeps it: numbers, by the names that phones send. */
export interface AlarmRecord extends Record<string, number> {
  seqid: number
  deviceType: number
  hour: number
  minute: number
  weekday: number
}

interface Alarm {
  userId: number
  deviceId: string
  updated: number
  record: AlarmRecord
}

export interface NightLight {
  seqId: number
  startHour: number
  startMinute: number
  endHour: number
  endMinute: number
  lightIntensity: number
  lightRGB: string
  lightW: number
  nightLightFlag: number
}

/** When an aroma light scents the bedroom. */
export interface ScentTime {
  seqId: number
  deviceType: number
  startHour: number
  startMin: number
  lastMin: number
  status: number
}

/** When a lamp hides its clock. */
export interface DarkHours {
  sleepFlag: number
  /** "22:00" */
  sleepStarttime: string
  sleepEndtime: string
}

/** What a monitor makes a sleep aid do. */
export interface Pairing extends Record<string, number> {
  morningFlag: number
  /** Minutes before an alarm in which it may wake out of a light sleep. */
  morningAwakeRange: number
  nightSleepFlag: number
  closeLight: number
  closeMusic: number
}

const usualPairing: Pairing = {
  morningFlag: 1,
  morningAwakeRange: 20,
  nightSleepFlag: 1,
  closeLight: 1,
  closeMusic: 1,
}

/** An alarm of a clock, which has a place for it. */
interface ClockAlarm {
  updated: number
  record: AlarmRecord
}

interface OwnSettings {
  clockAlarms?: ClockAlarm[]
  pairing?: Pairing
  nightLight?: NightLight & { updated: number }
  scentTimes?: ScentTime[]
  darkHours?: DarkHours
  /** By names such as "wave". */
  items: Record<string, { seqid: number; settingValue: string }>
}

/** What the server keeps for lamps. Those on Wi-Fi get it from here. */
export class LampSettings {
  /** Passes a lamp's settings on; answers whether they arrived. The device server does it, once it is there. */
  passOn = (_deviceId: string) => false

  private readonly memory

  constructor(private readonly ground: Ground) {
    this.memory = remember(ground.memory, 'lamp settings', () => ({
      alarms: [] as Alarm[],
      lamps: {} as Record<string, OwnSettings>,
      last: 56,
    }))
  }

  newNumber = () => ++this.memory.last

  of(deviceId: string): OwnSettings {
    this.memory.lamps[deviceId] ??= { items: {} }
    return this.memory.lamps[deviceId]
  }

  pairingOf = (deviceId: string) => this.of(deviceId).pairing ?? usualPairing

  /** With the moments of their last change, in milliseconds. */
  alarmsOf = (deviceId: string) => this.memory.alarms.filter((alarm) => alarm.deviceId === deviceId)

  /** In the server's own form, whatever lamp they belong to. */
  alarmsOfUser = (userId: number) =>
    this.memory.alarms
      .filter((alarm) => alarm.userId === userId)
      .map(({ deviceId, updated, record }) => {
        const date = dateAndTime(updated)
        const times = { updateTimeStamp: Math.floor(updated / 1000), createDate: date, updateDate: date }
        return { ...record, deviceType: record.deviceType, deviceId, ...times }
      })

  /** One with a number takes the place of the earlier one. */
  keepAlarm(userId: number, deviceId: string, record: AlarmRecord) {
    const alarm = { userId, deviceId, updated: this.ground.clock.now(), record }
    const place = this.memory.alarms.findIndex((other) => other.record.seqid === record.seqid)
    if (place >= 0) this.memory.alarms[place] = alarm
    else this.memory.alarms.push(alarm)
  }

  ownAlarm(userId: number, seqid: number) {
    const alarm = this.memory.alarms.find((one) => one.userId === userId && one.record.seqid === seqid)
    if (!alarm) throw new Refused(1005, 'seqid')
    return alarm
  }

  ownScentTime(deviceIds: string[], seqId: number) {
    for (const settings of deviceIds.map((deviceId) => this.of(deviceId))) {
      const place = settings.scentTimes?.findIndex((time) => time.seqId === seqId) ?? -1
      if (place >= 0) return { settings, place }
    }
    throw new Refused(1005, 'seqId')
  }

  dropAlarm(alarm: Alarm) {
    this.memory.alarms.splice(this.memory.alarms.indexOf(alarm), 1)
  }

  /** Whoever changed something for a lamp that is away learns that it gets it later. */
  tellLamp(deviceId: string) {
    if (!this.passOn(deviceId)) throw new Refused(AWAY)
  }

  forget(userId: number) {
    this.memory.alarms = this.memory.alarms.filter((alarm) => alarm.userId !== userId)
  }
}
