import { number, type Read, record } from '../read'
import { info } from './bluetoothApi'
import type { MessageSize } from './firmware'
import type { LampColour } from './lampColour'
import type { GreetedApi, LampFirmwareApi } from './lampsNearby'
import type { Operation, Readers } from './operation'

/** The music lamp and the aroma light share one protocol, with some differences. Odd spellings are the kit's. */

declare const encoder: unique symbol

/** Values that an encoder of the kit has packed. They go into a command as they are. */
export interface Block<Encoder extends string> {
  readonly [encoder]: Encoder
}

export const LIGHT_MODE = { white: 0, colour: 1, flow: 2 }

/** A lamp's built-in music: its type, and its only album. */
export const OWN_MUSIC = 7
export const ALBUM = 230000001

/** Why the light is on. */
export const LAMP_LIGHT = { off: 0, light: 1, sleepAid: 2 }

const readWorkMode = record(
  {
    lightStatus: number,
    /** 1: the sleep aid is on. */
    sleepAssistStatus: 0,
    /** 1: music plays. */
    musicStatus: 0,
    musicId: 0,
    volume: 0,
    /** For the brightness and the colours 0 means unknown. */
    lightBrightness: 0,
    r: 0,
    g: 0,
    b: 0,
    w: 0,
    /** 0: plays all tracks, 2: repeats one. */
    playMode: 0,
  },
  {
    /** 0: no scent, 1 slow, 2 moderate, 3 fast. */
    aromaStatus: number,
    /** 3: an alarm is being previewed. */
    alarmStatus: number,
  },
)
export type SceneLampMode = Read<typeof readWorkMode>

/** The type of the message with which lamps push their work mode. */
export const NEW_WORK_MODE = 65

export interface SceneMusic {
  musicType: number
  musicId: number
  /** 1: repeats. */
  cycle?: number
  circle?: number
  volum?: number
  albumId?: number
  currentIndex?: number
  playMode?: number
}

/** What the lamp does when its own key starts the sleep aid. */
interface SleepAssist extends LampColour {
  sleepSwitch: 1
  lightSwitch: number
  musicSwitch: number
  volume: number
  brightness: number
  smartStop: 0
  /** Minutes. */
  aidingTime: number
  aromaSwitch?: number
  rate?: number
}

interface SleepScene {
  sceneId: 100
  enable: 1
  sceneType: 0
  monitorSwitch: 0
  monitorType: 0
  monitorDeviceId: ''
  assistSwitch: 1
  sleepAssistModel: Block<'sleepAssistModel'>
  alarmSwitch: 1
}

/** An alarm as the lamp stores it. */
export interface AlarmContent {
  /** The server's number. */
  alarmId: number
  alarmFlag: number
  smartFlag: number
  smartOffset: number
  hour: number
  minute: number
  /** Monday is 1, Sunday 64; 0 rings once. */
  week: number
  lazyCount: number
  lazyTime: number
  /** 1 to 16. */
  volume: number
  /** Percent; 0 wakes without light. */
  brightness: number
  oscillatorFlag: number
  musicType: number
  musicId: number
  cycle: number
  /**
   * For an alarm that rings once: the time from which it counts, in epoch seconds with a fraction. 0 for all others.
   */
  timestamp: number
  aromaRate?: number
}

export const ALARM_OPERATION = { preview: 3, endPreview: 4, delete: 229 }

export interface AlarmSample {
  musicType: 0
  musicId: number
  volume: number
  brightness: number
  aromaRate?: number
}

/** What the aroma light gets at the start of an alarm's preview, and again at its end. */
export interface AromaSample extends AlarmSample {
  alarmId: 0
  /** The same as `musicId`. */
  musicSeqid: number
  cycle: 0
}

/** What a command about an alarm says of it. */
export type AlarmData = AlarmSample | { alarmId: number } | Record<string, never>

interface LightSwitch {
  /** 1 on, 0 off. */
  operation: number
  mode: number
  brightness: number
  lightMode: number
  endData?: Block<'lightData'>
}

export interface SceneLampApi extends GreetedApi, MessageSize, LampFirmwareApi {
  lightData(lightMode: number, light: (LampColour & { brightness?: number }) | { fluxaySeqid: 2 }): Block<'lightData'>
  musicData(music: SceneMusic): Block<'musicData'>
  alarmContentData(alarm: AlarmContent): Block<'alarmContentData'>
  alarmData(operation: number, alarm: AlarmData): Block<'alarmData'>
  sleepAssistModel(settings: SleepAssist): Block<'sleepAssistModel'>
  sleepSceneContentData(scene: SleepScene): Block<'sleepSceneContentData'>

  queryWorkMode: Operation<object, SceneLampMode>
  ligthSwitchOpertaion: Operation<LightSwitch>
  asistSleepOperation: Operation<{
    request: number
    lightSwitch: number
    musicSwitch: number
    fragranceSwitch: number
  }>
  sceneConfig: Operation<{ number: 1; sceneData: Block<'sleepSceneContentData'> }>
  /** `operation` 1 play, 2 pause, 3 volume, 4 play mode. `mode` differs for alarm sounds and sleep music. */
  musicOperation: Operation<{ operation: number; mode: number; volume: number; endData: Block<'musicData'> }>
  /** Adds an alarm, or changes the one with its number. */
  colockConfig: Operation<{ number: 1; alarmListData: Block<'alarmContentData'>[] }>
  /** Fails with 4 if the lamp doesn't know the alarm. */
  clockOperation: Operation<{ operation: number; alarmSeqid: number; endData: Block<'alarmData'> }>

  /** Keeps one listener at a time. */
  registerPostMsgHanlder(listener: (message: unknown) => void): void
  /** Decodes the work mode in a message. */
  fillWithResponseAndPostData(message: unknown): unknown
}

export const sceneLamp: Readers<SceneLampApi> = { getSystemInfo: info.getSystemInfo, queryWorkMode: readWorkMode }
