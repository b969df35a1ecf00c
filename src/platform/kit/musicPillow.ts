import { listOf, number, promised, type Read, record } from '../read'
import { type ChargeTellingApi, markingPillow } from './bluetoothMonitors'
import type { Operation, Readers } from './operation'

const sounds = record({ musicVer: number })

/** What plays until its user sleeps. The record goes back whole, with a light that no pillow has yet. */
const music = record({
  /** 1 plays. */
  musicSwitch: 0,
  musicId: number,
  /** 1 to 8 */
  volume: number,
  /** 1: all tracks again and again. */
  loop: 1,
  /** 1: ends sooner, once its user sleeps. */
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

/** What it does now. Odd spellings are its own. */
const workMode = record(
  { /** 1: its own music plays. */ sleepAidMusictStatus: 0 },
  {
    sleepAidMusicId: number,
    sleepAidVolume: number,
    loop: number,
    /** 2: it plays what a phone sends it. */
    bleStatus: number,
  },
)
export type PillowMode = Read<typeof workMode>

/** The answer says that the push was taken. */
export const heardMode = (hear: (mode: PillowMode) => void) => (given: unknown) => {
  const mode = given ? workMode(given) : undefined
  if (mode) hear(mode)
  return true as const
}

/**
 * When it ends what the phone plays over it: `duration` in minutes, 0 where nobody has set it; `operation` 1 once its
 * user sleeps.
 */
const speakerStop = record({ operation: 0, duration: 0 })
export type SpeakerStop = Read<typeof speakerStop>

/** What an alarm does when its user gets up: `operation` 0 comes again later, 1 ends; `status` 0 goes on. */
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
  /** 1: it may wake up to `smartOffset` minutes earlier, out of a light sleep. */
  smartOpen: 0,
  smartOffset: 15,
  snoozeCount: 3,
  /** Minutes. */
  snoozeLength: 5,
  /** 2 to 16, by twos. */
  volume: 8,
  brightness: 100,
  /** The first sound, where none is told. */
  musicId: 31166,
  /** Epoch seconds of its last change. */
  timestamp: 0,
  /** 0 empties the slot. */
  invalid: 1,
})
export type PillowAlarm = Read<typeof alarm>

/** `w672mBleApi`: a pillow with a speaker. */
export interface MusicPillowApi extends ChargeTellingApi {
  getWorkMode: Operation<object, PillowMode>
  /** One hears at a time. */
  registDeviceWorkModeCallback(hear: (mode: unknown) => true): void
  getSleepAidOperation: Operation<object, PillowMusic>
  sleepAidOperation: Operation<PillowMusic>
  getSmartStopPlay: Operation<object, SpeakerStop>
  smartStopPlay: Operation<SpeakerStop>
  getLeavePillowAlarmConfig: Operation<object, OffPillowRecord>
  leavePillowAlarmConfig: Operation<OffPillowRecord>
  getAlarmConfig: Operation<object, PillowAlarm[]>
  setAlarmConfig: Operation<PillowAlarm>
  /** 0 ends, 1 plays, 2 sets the volume. */
  alarmMusicPreview: Operation<{ operation: number; musicId: number; volume: number }>
  /** The sounds that it holds have a version of their own. */
  getMusicVer: Operation<object, Read<typeof sounds>>
}

export const musicPillow: Readers<MusicPillowApi> = {
  ...markingPillow,
  getWorkMode: promised(workMode),
  getSleepAidOperation: music,
  getSmartStopPlay: promised(speakerStop),
  getLeavePillowAlarmConfig: promised(offPillow),
  getAlarmConfig: listOf(alarm),
  getMusicVer: sounds,
}
