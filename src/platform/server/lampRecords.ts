import { id, number, type Read, record, required } from '../read'

/** Records of lamps, as the server stores them. The meaning of some fields differs by lamp. */

const alarm = {
  deviceId: id,
  deviceType: number,
  isOpen: 0,
  hour: number,
  minute: number,
  /** Monday is 1, Sunday 64; 0 rings once. */
  weekday: 0,
  lightIntensity: 0,
  musicSeqid: 0,
  volum: 0,
  /** About snoozing, or how long it lasts. The `alarms.ts` of each family tells what they mean there. */
  cycle: 0,
  lazy: 0,
  duration: 0,
}
const furtherFields = {
  isNeedLightAwake: number,
  smartFlag: number,
  /** Epoch seconds of the last change. */
  updateTimeStamp: number,
}

/** An alarm. Unknown fields are sent back unchanged. */
export const lampAlarm = record({ seqid: number, ...alarm }, furtherFields)
/** The same, but a new alarm has no `seqid`. */
export const newOrListedAlarm = record(alarm, { seqid: number, ...furtherFields })
export type LampAlarm = Read<typeof lampAlarm>

/** An alarm without `seqid` is new. The server sets the dates. */
export type SentAlarm = Omit<LampAlarm, 'seqid' | 'updateTimeStamp'> & { seqid?: number }

type Dates = Partial<Record<'updateTimeStamp' | 'createDate' | 'updateDate', unknown>>

/** Removes the dates, which the server sets itself. */
export function withoutDates<Alarm extends object>(alarm: Alarm) {
  const { updateTimeStamp: _, createDate: __, updateDate: ___, ...record } = alarm as Alarm & Dates
  return record
}

/** An alarm of a clock on Wi-Fi, which stores up to five. */
export const clockAlarm = record(
  {
    /** 0 is the built-in alarm. */
    seqid: number,
    isOpen: 0,
    /** 0 deletes it. */
    available: 1,
    hour: number,
    minute: number,
    weekday: 0,
    lightIntensity: 0,
    volum: 0,
    musicSeqid: 0,
    cycle: 0,
    lazy: 5,
  },
  { updateTimeStamp: number },
)
export type ServerClockAlarm = Read<typeof clockAlarm>

const aroma = {
  deviceType: number,
  deviceId: id,
  startHour: number,
  startMin: number,
  /** Minutes. */
  lastMin: 0,
  status: 0,
}
/** A daily time at which an aroma light gives off scent. */
export const aromaTime = record({ seqId: number, ...aroma })
export type AromaTime = Read<typeof aromaTime>
/** The same, but a new one has no `seqId`. */
export const newOrListedAromaTime = record(aroma, { seqId: number })

export const nightLight = record({
  deviceId: '',
  seqId: 0,
  startHour: 23,
  startMinute: 0,
  endHour: 6,
  endMinute: 0,
  lightIntensity: 50,
  /** "255,104,11" */
  lightRGB: '255,104,11',
  lightW: 30,
  nightLightFlag: 0,
})
export type NightLightRecord = Read<typeof nightLight>

/** The hours in which a clock's display is dark. */
export const darkHours = record({
  sleepFlag: 0,
  /** "22:00" */
  sleepStarttime: '22:00',
  sleepEndtime: '07:00',
})

/** The dark hours as the server takes them. */
export interface DarkHours {
  deviceId: string
  deviceType: number
  isOpen: number
  startHour: number
  startMinute: number
  endHour: number
  endMinute: number
}

/** One setting of a device. */
const settingItem = required(record({ seqid: 0, settingValue: '' }))
export const settingItems = record({}, { wave: settingItem, hover: settingItem, centerButton: settingItem })

/** How a sleep aid reacts to its monitor. Unknown fields are sent back unchanged. */
export const pairing = record({
  deviceId: '',
  /** 1: wakes the user during light sleep, up to `morningAwakeRange` minutes before the alarm. */
  morningFlag: number,
  morningAwakeRange: number,
  /** 1: once the user sleeps, the light and the music go off, if their field is 1. */
  nightSleepFlag: number,
  closeLight: number,
  closeMusic: number,
})
export type Pairing = Read<typeof pairing>
