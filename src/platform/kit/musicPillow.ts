import { listOf, number, type Read, record, required } from '../read'
import { type BatteryPushApi, markingPillow } from './bluetoothMonitors'
import type { Operation, Readers } from './operation'

const sounds = record({ musicVer: number })

/** Its sleep music. The whole record is sent back, also the fields of a light that no pillow has yet. */
const music = record({
  /** 1: playing. */
  musicSwitch: 0,
  musicId: number,
  /** 1 to 8 */
  volume: number,
  /** 1: repeats all tracks. */
  loop: 1,
  /** 1: ends early once the user sleeps. */
  smartSleepAid: 0,
  /** Minutes. */
  sleepAidStopDuration: 45,
  lightSwitch: 0,
  r: 0,
  g: 0,
  b: 0,
  w: 0,
  brightness: 0,
})
export type PillowMusic = Read<typeof music>

/** Its current state. Odd spellings are the kit's. */
const workMode = record(
  { /** 1: playing its own music. */ sleepAidMusictStatus: 0 },
  {
    sleepAidMusicId: number,
    sleepAidVolume: number,
    loop: number,
    /** 2: playing music from a phone. */
    bleStatus: number,
    /** Its values aren't known. It changes with an alarm. */
    alarmStatus: number,
  },
)
export type PillowMode = Read<typeof workMode>

/** Returns true to tell the kit that the push has been handled. */
export const modeListener = (listener: (mode: PillowMode) => void) => (given: unknown) => {
  const mode = given ? workMode(given) : undefined
  if (mode) listener(mode)
  return true as const
}

/**
 * When the pillow stops music from a phone. `duration`: after so many minutes, 0 if never set. `operation` 1: once the
 * user sleeps.
 */
const speakerStop = record({ operation: 0, duration: 0 })
export type SpeakerStop = Read<typeof speakerStop>

/** What an alarm does when the user gets up. `status` 0: it rings on. Else `operation` 0: it snoozes, 1: it ends. */
const offPillow = record({ status: 0, operation: 0 })
export type OffPillowRecord = Read<typeof offPillow>

const alarm = record({
  /** Its slot, 0 to 4. */
  id: number,
  enable: 0,
  hour: number,
  minute: number,
  /** Monday is 1, Sunday 64; 0 rings once. */
  repeat: 0,
  /** 1: may ring up to `smartOffset` minutes earlier, during light sleep. */
  smartOpen: 0,
  smartOffset: 15,
  snoozeCount: 3,
  /** Minutes. */
  snoozeLength: 5,
  /** 2 to 16, by twos. */
  volume: 8,
  brightness: 100,
  /** By default the first sound. */
  musicId: 31166,
  /** Epoch seconds of its last change. */
  timestamp: 0,
  /** In spite of the name, 1 is a valid alarm and 0 an empty slot. */
  invalid: 1,
})
export type PillowAlarm = Read<typeof alarm>

/** `w672mBleApi`: a pillow with a speaker. */
export interface MusicPillowApi extends BatteryPushApi {
  getWorkMode: Operation<object, PillowMode>
  /** Keeps one listener at a time. */
  registDeviceWorkModeCallback(listener: (mode: unknown) => true): void
  getSleepAidOperation: Operation<object, PillowMusic>
  sleepAidOperation: Operation<PillowMusic>
  getSmartStopPlay: Operation<object, SpeakerStop>
  smartStopPlay: Operation<SpeakerStop>
  getLeavePillowAlarmConfig: Operation<object, OffPillowRecord>
  leavePillowAlarmConfig: Operation<OffPillowRecord>
  getAlarmConfig: Operation<object, PillowAlarm[]>
  setAlarmConfig: Operation<PillowAlarm>
  /** 0 stops, 1 plays, 2 sets the volume. */
  alarmMusicPreview: Operation<{ operation: number; musicId: number; volume: number }>
  /** The version of its built-in sounds. */
  getMusicVer: Operation<object, Read<typeof sounds>>
}

export const musicPillow: Readers<MusicPillowApi> = {
  ...markingPillow,
  getWorkMode: required(workMode),
  getSleepAidOperation: music,
  getSmartStopPlay: required(speakerStop),
  getLeavePillowAlarmConfig: required(offPillow),
  getAlarmConfig: listOf(alarm),
  getMusicVer: sounds,
}
