import type { KeySwitches } from './clockApi'
import type { ResettableApi } from './lampsNearby'
import type { Operation } from './operation'
import type { Block, SceneLampApi, SceneMusic } from './sceneLampApi'

/** 3 adds a timer or changes the one with its number, 2 deletes it. */
export const TIMER_OPERATION = { write: 3, delete: 2 }

/** A time at which the light gives off scent, as the light stores it. */
export interface ScentTimer {
  /** The server's number. */
  seqId: number
  isOpen: number
  rate: number
  /** Monday is 1, Sunday 64. */
  week: number
  hour: number
  minute: number
  /** Minutes. */
  duration: number
}

/** `rv22605Api`. The first two functions pack values for the `endData` of the commands below. */
export interface AromaLightApi extends SceneLampApi, ResettableApi {
  musicListData(tracks: SceneMusic[]): Block<'musicListData'>
  timingData(timer: ScentTimer | Pick<ScentTimer, 'seqId'>, operation: number): Block<'timingData'>
  albumConfig: Operation<{
    musicType: number
    albumId: number
    voiceNumber: number
    endData: Block<'musicListData'>
  }>
  /** `rate` 1 slow, 2 moderate, 3 fast. */
  fragranceOperation: Operation<{ operation: number; mode: 2; rate: number }>
  timingSwitchConfig: Operation<{ operation: number; endData: Block<'timingData'> }>
  /** What its centre key switches on. */
  centerFuntionSet: Operation<KeySwitches>
}
