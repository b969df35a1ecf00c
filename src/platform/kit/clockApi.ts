import { listOf, number, promised, type Read, type Reader, record } from '../read'
import { info, type LoginApi } from './bluetoothApi'
import type { AskingApi, MessageSize } from './firmware'
import { type GreetedApi, isMessage, type ResettableApi } from './lampsNearby'
import type { Operation, Readers } from './operation'
import { type Removal, type TcpApi, tcp, whose } from './tcpApi'

/** Three bedside clocks that are lamps speak one language. Odd spellings are theirs. */

const workMode = record(
  {
    /** 0 is dark, 1 lit by its user. */
    lightStatus: 0,
    /** 1: it helps somebody to fall asleep, by light, by music or by both. */
    sleepAidStatus: 0,
    sleepAidLightStatus: 0,
    sleepAidMusicStatus: 0,
    alarmStatus: 0,
  },
  {
    ...whose,
    /** 0: not told; as with the track. */
    lightBrightness: number,
    /** The place among ten colours. */
    colorId: number,
    sleepAidMusicID: number,
    /** 1: its clock shows 24 hours. */
    timeMode: number,
    /** 1: it takes the time from the network. */
    syncTimeFlag: number,
    /** 0 slow, 1 moderate, 2 fast, 3 off. */
    aromaStatus: number,
  },
)
export type ClockWorkMode = Read<typeof workMode>

/** How it helps to fall asleep. */
const sleepAid = record({
  /** Minutes. */
  aidingTime: number,
  musicId: number,
  volume: number,
  brightness: number,
  colorR: number,
  colorG: number,
  colorB: number,
  colorW: number,
  /** 1: one track again and again. */
  circle: 0,
  smartFlag: 0,
})
type SleepAid = Read<typeof sleepAid>

export type SleepAidCommand = SleepAid & { lightSwitch: number; musicSwitch: number }

/** A clock may say no within its answer: any code but 0. */
const consent = record({ code: 0 })
type Consent = Read<typeof consent>

/** It may also say no by an answer without a code. */
const strictConsent: Reader<Consent> = (given) => (given == null ? { code: 0 } : record({ code: -1 })(given))

interface Sound {
  musicId: number
  volume: number
}

/** What all of them understand. */
export interface ClockApi {
  queryWorkMode: Operation<object, ClockWorkMode>
  getAsistConfig: Operation<object, SleepAid>
  asistSleepOperation: Operation<SleepAidCommand, Consent>
  /** 0 stop, 1 play; what sets the volume differs. */
  musicOperation: Operation<Sound & { operation: number }, Consent>
  /** 1 begins, 0 ends. */
  alarmPreviewOperation: Operation<Sound & { operation: number; brightness: number }, Consent>
}

const clock: Readers<ClockApi> = {
  queryWorkMode: promised(workMode),
  getAsistConfig: sleepAid,
  asistSleepOperation: consent,
  musicOperation: consent,
  alarmPreviewOperation: consent,
}

interface LightCommand {
  deviceType: number
  /** 0 off, 1 on, 2 brightness. */
  operation: number
  colorId: number
  brightness: number
}

/** The clock on Wi-Fi keeps these together, and restarts when `pinCodeFlag` changes. */
const systemConfig = record({
  timeMode: number,
  syncTimeFlag: number,
  /** 1: it is a Bluetooth speaker. */
  bleFlag: number,
  /** 1: a phone that pairs with the speaker is asked for the PIN. */
  pinCodeFlag: number,
})
export type ClockConfig = Read<typeof systemConfig>

/** The clock on Wi-Fi: `TD650WTcpApi`. */
export interface ClockTcpApi extends TcpApi, ClockApi {
  lightSwitchOpertaion: Operation<LightCommand & Record<'colorR' | 'colorG' | 'colorB' | 'colorW' | 'stopTime', 0>>
  getSystemConfigInfo: Operation<object, ClockConfig>
  setSystemConfigInfo: Operation<ClockConfig & { pinCode: string }>
  syncLang: Operation<{ lang: string }>
  registerWorkModeCallback(hear: (mode: ClockWorkMode) => void, kind: number, deviceId: string): number
  unregisterWorkModeCallback: Removal
}

export const clockTcp: Readers<ClockTcpApi> = {
  ...tcp,
  ...clock,
  getSystemConfigInfo: systemConfig,
  registerWorkModeCallback: workMode,
}

/** A wake-up time as a clock holds it. What else it holds goes back with it. */
export const clockAlarm = record({
  /** 0 is built in. */
  alarmId: number,
  alarmFlag: 0,
  /** 0 deletes it. */
  isValid: 1,
  hour: number,
  minute: number,
  /** Monday is 1, Sunday 64; 0 rings once. */
  week: 0,
  /** 0 wakes without light. */
  brightness: 0,
  /** 0 wakes without a sound. */
  volume: 0,
  musicId: 0,
  lazyCount: 0,
  lazyTime: 5,
})
export type ClockAlarm = Read<typeof clockAlarm>

/** When its display is dark. */
const darkHours = record({
  sleepFlag: number,
  startHour: number,
  startMinute: number,
  endHour: number,
  endMinute: number,
})
export type ClockDarkHours = Read<typeof darkHours>

/** What a setting is called: 1 speaker, 2 clock format (1 is 24 hours), 4 PIN asked. */
export const CLOCK_SETTING = { speaker: 1, format: 2, pin: 4 }

/** The clocks that a phone nearby speaks to. */
export interface ClockNearbyApi extends GreetedApi, LoginApi, ClockApi {
  ligthSwitchOpertaion: Operation<LightCommand, Consent>
  /** 255: all of them. */
  getClockConfig: Operation<{ deviceType: number; alarmId: 255 }, ClockAlarm[]>
  colockConfig: Operation<ClockAlarm, Consent>
  getTimeDormantInfo: Operation<object, ClockDarkHours>
  configureTimeDormantInfo: Operation<ClockDarkHours>
  getSystemConfigInfo: Operation<{ operation: number }, { value: number }>
  setSystemConfigInfo: Operation<{ operation: number; value: number }>
  /** One hears at a time. */
  registerPostMsgHanlder(hear: (message: unknown) => void): void
  /** What a message says of the work mode. */
  fillWithResponseAndPostData(message: unknown): unknown
}

const TELLS_MODE = 81

/** The work mode in what a clock of this kind says by itself, if it says that. */
export const modeIn = (api: ClockNearbyApi, deviceType: number, message: unknown) =>
  isMessage(message, deviceType, TELLS_MODE) ? workMode(api.fillWithResponseAndPostData(message)) : undefined

/** A time at which aroma comes, every day. */
const aromaTimer = record({
  aromaId: number,
  startHour: number,
  startMin: number,
  /** Minutes. */
  duration: 0,
  /** 0 deletes it. */
  isValid: 1,
  aromaFlag: 0,
})
export type AromaTimerRecord = Read<typeof aromaTimer>

/** What the key on top starts. */
const keySwitches = record({ musicSwitch: 0, lightSwitch: 0, fragranceSwitch: 0 })
export type KeySwitches = Read<typeof keySwitches>

/** The one with aroma understands more: `rv22607BleApi`. */
export interface AromaClockApi extends ClockNearbyApi, ResettableApi, MessageSize, AskingApi {
  /** `operation` 1 on, 0 off; `rate` 0 slow, 1 moderate, 2 fast. */
  fragranceOperation: Operation<{ operation: number; rate: number }>
  getAromaTimeData: Operation<object, AromaTimerRecord[]>
  aromaTimeConfig: Operation<AromaTimerRecord, Consent>
  centerFuntionGet: Operation<object, KeySwitches>
  centerFuntionKeySet: Operation<KeySwitches>
}

export const clockNearby: Readers<ClockNearbyApi> = {
  getSystemInfo: info.getSystemInfo,
  ...clock,
  asistSleepOperation: strictConsent,
  ligthSwitchOpertaion: consent,
  getClockConfig: listOf(clockAlarm),
  colockConfig: consent,
  getTimeDormantInfo: darkHours,
  getSystemConfigInfo: record({ value: number }),
}

export const aromaClock: Readers<AromaClockApi> = {
  ...clockNearby,
  getAromaTimeData: listOf(aromaTimer),
  aromaTimeConfig: consent,
  centerFuntionGet: promised(keySwitches),
}
