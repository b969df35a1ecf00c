import { number, type Read, record } from '../read'
import { type MarkingPillowApi, markingPillow } from './bluetoothMonitors'
import type { Operation, Readers } from './operation'

const music = record({ musicVer: number })

/** What plays until its user sleeps. */
export interface PillowMusic {
  musicSwitch: 0 | 1
  musicId: number
  /** 1 to 8 */
  volume: number
  loop: 0 | 1
  smartSleepAid: 0 | 1
  /** Minutes. */
  sleepAidStopDuration: number
}

/** When it ends what the phone plays over it: `duration` in minutes, `operation` 1 on, 0 off. */
export interface SpeakerStop {
  operation: 0 | 1
  duration: number
}

/** `w672mBleApi`: a pillow with a speaker. */
export interface MusicPillowApi extends MarkingPillowApi {
  smartStopPlay: Operation<SpeakerStop>
  sleepAidOperation: Operation<PillowMusic>
  /** The sounds that it holds have a version of their own. */
  getMusicVer: Operation<object, Read<typeof music>>
}

export const musicPillow: Readers<MusicPillowApi> = { ...markingPillow, getMusicVer: music }
