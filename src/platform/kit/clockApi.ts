import { listOf, number, type Read, type Reader, record, required } from '../read'
import { info, type LoginApi } from './bluetoothApi'
import type { FetchingApi, MessageSize } from './firmware'
import { type GreetedApi, isMessage, type ResettableApi } from './lampsNearby'
import type { Operation, Readers } from './operation'
import { type Removal, sender, type TcpApi, tcp } from './tcpApi'

/** Three bedside clocks with a lamp share one protocol. Odd spellings are the kit's. */

const workMode = record(
  {
    /** 0: off, 1: switched on by the user. */
    lightStatus: 0,
    /** 1: the sleep aid is on, with light, music or both. */
    sleepAidStatus: 0,
    sleepAidLightStatus: 0,
    sleepAidMusicStatus: 0,
    alarmStatus: 0,
  },
  {
    ...sender,
    /** 0: unknown, as with `sleepAidMusicID`. */
    lightBrightness: number,
    /** One of ten colours. */
    colorId: number,
    sleepAidMusicID: number,
    /** 1: shows 24-hour times. */
    timeMode: number,
    /** 1: it takes the time from the network. */
    syncTimeFlag: number,
    /** 0 slow, 1 moderate, 2 fast, 3 off. */
    aromaStatus: number,
  },
)
export type ClockWorkMode = Read<typeof workMode>

/** The settings of its sleep aid. */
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
  /** 1: repeats one track. */
  circle: 0,
  smartFlag: 0,
})
type SleepAid = Read<typeof sleepAid>

export type SleepAidCommand = SleepAid & { lightSwitch: number; musicSwitch: number }

/** A successful answer may still hold a refusal: any code but 0. */
const consent = record({ code: 0 })
type Consent = Read<typeof consent>

/** Here an answer that has data, but no code, is a refusal, too. Without any data it is a success. */
const strictConsent: Reader<Consent> = (given) => (given == null ? { code: 0 } : record({ code: -1 })(given))

interface Sound {
  musicId: number
  volume: number
}

/** The operations that all three have. */
export interface ClockApi {
  queryWorkMode: Operation<object, ClockWorkMode>
  getAsistConfig: Operation<object, SleepAid>
  asistSleepOperation: Operation<SleepAidCommand, Consent>
  /** 0 stop, 1 play. The number that sets the volume differs by clock. */
  musicOperation: Operation<Sound & { operation: number }, Consent>
  /** 1 begins, 0 ends. */
  alarmPreviewOperation: Operation<Sound & { operation: number; brightness: number }, Consent>
}

const clock: Readers<ClockApi> = {
  queryWorkMode: required(workMode),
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

/** The clock on Wi-Fi has one record for these settings. It restarts when `pinCodeFlag` changes. */
const systemConfig = record({
  timeMode: number,
  syncTimeFlag: number,
  /** 1: works as a Bluetooth speaker. */
  bleFlag: number,
  /** 1: a phone needs the PIN to pair with the speaker. */
  pinCodeFlag: number,
})
export type ClockConfig = Read<typeof systemConfig>

/** The clock on Wi-Fi: `TD650WTcpApi`. */
export interface ClockTcpApi extends TcpApi, ClockApi {
  lightSwitchOpertaion: Operation<LightCommand & Record<'colorR' | 'colorG' | 'colorB' | 'colorW' | 'stopTime', 0>>
  getSystemConfigInfo: Operation<object, ClockConfig>
  setSystemConfigInfo: Operation<ClockConfig & { pinCode: string }>
  syncLang: Operation<{ lang: string }>
  registerWorkModeCallback(listener: (mode: ClockWorkMode) => void, kind: number, deviceId: string): number
  unregisterWorkModeCallback: Removal
}

export const clockTcp: Readers<ClockTcpApi> = {
  ...tcp,
  ...clock,
  getSystemConfigInfo: systemConfig,
  registerWorkModeCallback: workMode,
}

/** An alarm as a clock stores it. Unknown fields are sent back unchanged. */
export const clockAlarm = record({
  /** 0 is the built-in alarm. */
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

/** The hours in which its display is dark. */
const darkHours = record({
  sleepFlag: number,
  startHour: number,
  startMinute: number,
  endHour: number,
  endMinute: number,
})
export type ClockDarkHours = Read<typeof darkHours>

/** The numbers of the clock's settings. `format` 1: 24 hours. `pin` 1: pairing needs the PIN. */
export const CLOCK_SETTING = { speaker: 1, format: 2, pin: 4 }

/** The clocks that are reached over Bluetooth. */
export interface ClockNearbyApi extends GreetedApi, LoginApi, ClockApi {
  ligthSwitchOpertaion: Operation<LightCommand, Consent>
  /** 255: all alarms. */
  getClockConfig: Operation<{ deviceType: number; alarmId: 255 }, ClockAlarm[]>
  colockConfig: Operation<ClockAlarm, Consent>
  getTimeDormantInfo: Operation<object, ClockDarkHours>
  configureTimeDormantInfo: Operation<ClockDarkHours>
  getSystemConfigInfo: Operation<{ operation: number }, { value: number }>
  setSystemConfigInfo: Operation<{ operation: number; value: number }>
  /** Keeps one listener at a time. */
  registerPostMsgHanlder(listener: (message: unknown) => void): void
  /** Decodes the work mode in a message. */
  fillWithResponseAndPostData(message: unknown): unknown
}

const WORK_MODE_MESSAGE = 81

/** The work mode in a message that a clock of this kind has pushed; `undefined` for other messages. */
export const modeIn = (api: ClockNearbyApi, deviceType: number, message: unknown) =>
  isMessage(message, deviceType, WORK_MODE_MESSAGE) ? workMode(api.fillWithResponseAndPostData(message)) : undefined

/** A daily time at which the clock gives off aroma. */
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

/** What the key on top switches on. */
const keySwitches = record({ musicSwitch: 0, lightSwitch: 0, fragranceSwitch: 0 })
export type KeySwitches = Read<typeof keySwitches>

/** The clock with aroma has more operations: `rv22607BleApi`. */
export interface AromaClockApi extends ClockNearbyApi, ResettableApi, MessageSize, FetchingApi {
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
  centerFuntionGet: required(keySwitches),
}
