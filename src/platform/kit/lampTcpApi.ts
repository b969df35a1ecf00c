import { number, type Read, record } from '../read'
import type { LampColour } from './lampColour'
import type { Operation, Readers } from './operation'
import { type Removal, sender, type TcpApi, tcp } from './tcpApi'

/** Why the light is on. */
export const LIGHT_STATUS = { off: 0, normal: 1, sleepAid: 2, relax: 3, night: 4, custom: 5, alarm: 6 }

/** The `colorId` of a colour that is no preset. */
export const CUSTOM_COLOUR = 255

/** The `alarmStatus` while an alarm is tried. */
export const PREVIEWS_ALARM = 5

const workMode = record(
  {
    lightStatus: number,
    /** `BRI` 0: the brightness is unknown. `blinkMode`: how the light guides the user's breath. */
    light: record({ colorId: 0, BRI: 0, blinkMode: 0, r: 0, g: 0, b: 0, w: 0 }),
    /** 1: music plays. */
    musicStatus: 0,
    musicId: 0,
    volume: 0,
    /** 1: shows 24-hour times. */
    timeMode: 0,
    /** 1: it takes the time from the network. */
    timeSync: 0,
    alarmStatus: 0,
  },
  {
    ...sender,
    /** The code of the login that caused the change. */
    channelCode: number,
  },
)
export type LampWorkMode = Read<typeof workMode>

interface LightCommand extends Partial<LampColour> {
  deviceType: number
  /** 0 off, 2 on or another colour, 4 brightness. */
  operationCode: number
  colorId: number
  brightness: number
}

export interface SleepAidCommand extends LampColour {
  deviceType: number
  /** 0 stop, 2 start or change, 3 duration, 4 brightness. */
  operationCode: number
  lightFlag: boolean
  musicFlag: boolean
  musicId: number
  /** 1 to 7. */
  volume: number
  brightness: number
  /** Minutes. */
  duration: number
  /** Restarts the duration. */
  updateDuration: boolean
}

interface RelaxCommand {
  deviceType: number
  /** 0 stop, 2 start; 4 volume, where the lamp has a speaker. */
  operationCode: number
}

/** Lamps on Wi-Fi: `QL461TcpApi`. Commands go to the device in its `deviceId`. */
export interface LampTcpApi extends TcpApi {
  getWorkMode: Operation<object, LampWorkMode>
  lightOperation: Operation<{ light: LightCommand }>
  sleepAidOperation: Operation<SleepAidCommand>
  /** Lamps without a speaker guide the breath with a colour. */
  lightBlinkOperate: Operation<{ light: RelaxCommand & { colorMode: number } }>
  /** Lamps with a speaker also guide it with sound. `mode`: the index of the course in the server's list. */
  lightBlink2Operate: Operation<{ params: RelaxCommand & { volume: number; mode?: number } }>
  /** `mode`: 0 sleep aid, 1 relax light, 2 one after the other. */
  getCenterBtnConfig: Operation<object, { mode: number }>
  setCenterBtnConfig: Operation<{ operationCode: number }>
  /** 1 starts, 0 ends. A volume of -1 is silent. */
  alarmPreview: Operation<{ operationCode: number; BRI: number; musicId: number; volume: number }>
  musicPreview: Operation<{ operationCode: number; musicId: number; volume: number }>
  smallNightPreview: Operation<{ light: LampColour & { operationCode: number; BRI: number } }>
  setSystemSwitch: Operation<{ wifi: 1; timeMode: number; timeSync: number }>
  /** Seconds since 1970. */
  syncTime: Operation<{ timestamp: number; timeMode: number }>
  syncLang: Operation<{ lang: string }>
  registerWorkModeCallback(listener: (mode: LampWorkMode) => void, kind: number, deviceId: string): number
  unregisterWorkModeCallback: Removal
}

export const lampTcp: Readers<LampTcpApi> = {
  ...tcp,
  getWorkMode: workMode,
  getCenterBtnConfig: record({ mode: number }),
  registerWorkModeCallback: workMode,
}
