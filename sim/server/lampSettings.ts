import { Refused } from '../faults'
import type { Ground } from '../ground'
import { remember } from '../memory'
import { dateAndTime } from './time'

const OFFLINE = 1013

/** An alarm as the server stores it, with the field names that phones send. */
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

/** A time at which an aroma light scents the bedroom. */
export interface ScentTime {
  seqId: number
  deviceType: number
  startHour: number
  startMin: number
  lastMin: number
  status: number
}

/** The hours in which a lamp switches its clock display off. */
export interface DarkHours {
  sleepFlag: number
  /** "22:00" */
  sleepStarttime: string
  sleepEndtime: string
}

/** How a sleep aid reacts to the user's monitor. */
export interface Pairing extends Record<string, number> {
  morningFlag: number
  /** The alarm may ring up to this many minutes early, when the user is awake. */
  morningAwakeRange: number
  nightSleepFlag: number
  closeLight: number
  closeMusic: number
}

const defaultPairing: Pairing = {
  morningFlag: 1,
  morningAwakeRange: 20,
  nightSleepFlag: 1,
  closeLight: 1,
  closeMusic: 1,
}

/** An alarm of a clock. */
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
  /** Other settings, by their names ("wave"). */
  items: Record<string, { seqid: number; settingValue: string }>
}

/** The settings of lamps on the server. Wi-Fi lamps fetch theirs from here. */
export class LampSettings {
  /** Sends the settings to a Wi-Fi lamp, and returns whether they have arrived. `Devices` sets this function. */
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

  pairingOf = (deviceId: string) => this.of(deviceId).pairing ?? defaultPairing

  /** The alarms of a lamp. `updated` is in milliseconds. */
  alarmsOf = (deviceId: string) => this.memory.alarms.filter((alarm) => alarm.deviceId === deviceId)

  /** All alarms of a user, in the form of the server's answers. */
  alarmsOfUser = (userId: number) =>
    this.memory.alarms
      .filter((alarm) => alarm.userId === userId)
      .map(({ deviceId, updated, record }) => {
        const date = dateAndTime(updated)
        const times = { updateTimeStamp: Math.floor(updated / 1000), createDate: date, updateDate: date }
        return { ...record, deviceType: record.deviceType, deviceId, ...times }
      })

  /** Adds an alarm, or replaces the one with the same `seqid`. */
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

  /** Sends the settings to the lamp. For an offline lamp the answer tells the user that it gets them later. */
  tellLamp(deviceId: string) {
    if (!this.passOn(deviceId)) throw new Refused(OFFLINE)
  }

  forget(userId: number) {
    this.memory.alarms = this.memory.alarms.filter((alarm) => alarm.userId !== userId)
  }
}
