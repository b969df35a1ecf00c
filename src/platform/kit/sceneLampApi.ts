import { number, type Read, record } from '../read'
import { info } from './bluetoothApi'
import type { MessageSize } from './firmware'
import type { LampColour } from './lampColour'
import type { GreetedApi, LampFirmwareApi } from './lampsNearby'
import type { Operation, Readers } from './operation'

/** A music lamp and an aroma light speak one language, with some numbers and commands of their own. Odd spellings are theirs. */

declare const encoder: unique symbol

/** What an encoder of the kit makes of some values. It goes into a command as it is. */
export interface Block<Encoder extends string> {
  readonly [encoder]: Encoder
}

export const LIGHT_MODE = { white: 0, colour: 1, flow: 2 }

/** A lamp's own music: its type, and the one album of it. */
export const OWN_MUSIC = 7
export const ALBUM = 230000001

/** What the light is on for. */
export const LAMP_LIGHT = { off: 0, light: 1, sleepAid: 2 }

export const readWorkMode = record(
  {
    lightStatus: number,
    /** 1: it helps to fall asleep. */
    sleepAssistStatus: 0,
    /** 1: music plays. */
    musicStatus: 0,
    musicId: 0,
    volume: 0,
    /** Brightness and colours of 0 are none that were told. */
    lightBrightness: 0,
    r: 0,
    g: 0,
    b: 0,
    w: 0,
    /** 0: one track after the other, 2: the same one again. */
    playMode: 0,
  },
  {
    /** 0: no scent, 1 slow, 2 moderate, 3 fast. */
    aromaStatus: number,
    /** 3: it shows how an alarm wakes. */
    alarmStatus: number,
  },
)
export type SceneLampMode = Read<typeof readWorkMode>

/** The message in which lamps tell it by themselves. */
export const NEW_WORK_MODE = 65

export interface SceneMusic {
  musicType: number
  musicId: number
  /** 1: again and again. */
  cycle?: number
  circle?: number
  volum?: number
  albumId?: number
  currentIndex?: number
  playMode?: number
}

/** What the lamp does in an evening that its own key begins. */
export interface SleepAssist extends LampColour {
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

/** An alarm as the lamp holds it. */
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
  /** Epoch seconds, with their fraction, from which on one that rings once does so; 0 for all others. */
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

/** What the aroma light is told when somebody tries an alarm, and once more when that ends. */
export interface AromaSample extends AlarmSample {
  alarmId: 0
  /** The same as `musicId`. */
  musicSeqid: number
  cycle: 0
}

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
  alarmData(operation: number, alarm: AlarmSample | { alarmId: number } | Record<string, never>): Block<'alarmData'>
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
  /** `operation` 1 play, 2 pause, 3 volume, 4 play mode; `mode` tells an alarm's sound from music to fall asleep. */
  musicOperation: Operation<{ operation: number; mode: number; volume: number; endData: Block<'musicData'> }>
  /** Adds an alarm, or changes the one with its number. */
  colockConfig: Operation<{ number: 1; alarmListData: Block<'alarmContentData'>[] }>
  /** 4: the lamp doesn't know that alarm. */
  clockOperation: Operation<{ operation: number; alarmSeqid: number; endData: Block<'alarmData'> }>

  /** One hears at a time. */
  registerPostMsgHanlder(hear: (message: unknown) => void): void
  /** What a message says of the work mode. */
  fillWithResponseAndPostData(message: unknown): unknown
}

export const sceneLamp: Readers<SceneLampApi> = { getSystemInfo: info.getSystemInfo, queryWorkMode: readWorkMode }
