import { id, number, promised, type Read, record } from '../read'

/** Records of lamps, as the server keeps them. Some fields mean something else on every lamp. */

/** A wake-up time. What else it holds goes back with it. */
export const lampAlarm = record(
  {
    seqid: number,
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
    cycle: 0,
    lazy: 0,
    duration: 0,
  },
  {
    isNeedLightAwake: number,
    smartFlag: number,
    /** Epoch seconds of the last change. */
    updateTimeStamp: number,
  },
)
export type LampAlarm = Read<typeof lampAlarm>

/** One without a number is new. The server dates them itself. */
export type SentAlarm = Omit<LampAlarm, 'seqid' | 'updateTimeStamp'> & { seqid?: number }

type Dates = Partial<Record<'updateTimeStamp' | 'createDate' | 'updateDate', unknown>>

/** An alarm as it goes back: without the server's own dates. */
export function undated<Alarm extends object>(alarm: Alarm) {
  const { updateTimeStamp: _, createDate: __, updateDate: ___, ...record } = alarm as Alarm & Dates
  return record
}

/** The same of a clock on Wi-Fi, which has places for five. */
export const clockAlarm = record(
  {
    /** 0 is built in. */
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

/** A time at which an aroma light scents the bedroom, every day. */
export const scentTime = record({
  seqId: number,
  deviceType: number,
  deviceId: id,
  startHour: number,
  startMin: number,
  /** Minutes. */
  lastMin: 0,
  status: 0,
})
export type ScentTime = Read<typeof scentTime>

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

/** When a clock is dark. */
export const darkHours = record({
  sleepFlag: 0,
  /** "22:00" */
  sleepStarttime: '22:00',
  sleepEndtime: '07:00',
})

/** The same as the server takes it. */
export interface DarkHours {
  deviceId: string
  deviceType: number
  isOpen: number
  startHour: number
  startMinute: number
  endHour: number
  endMinute: number
}

/** Something that is set on a device, by its name. */
const settingItem = promised(record({ seqid: 0, settingValue: '' }))
export const settingItems = record({}, { wave: settingItem, hover: settingItem, centerButton: settingItem })

/** What a sleep aid does on the word of its monitor. What else it holds goes back with it. */
export const pairing = record({
  deviceId: '',
  /** 1: it wakes its user out of a light sleep, as many minutes before the alarm as the range allows. */
  morningFlag: number,
  morningAwakeRange: number,
  /** 1: once its user sleeps, it closes what is 1. */
  nightSleepFlag: number,
  closeLight: number,
  closeMusic: number,
})
export type Pairing = Read<typeof pairing>
