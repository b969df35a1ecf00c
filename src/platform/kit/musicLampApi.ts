/*
 * Adds gestures, a night light and albums to the operations of `SceneLampApi`. A gesture takes two
 * steps: `gestureContentData` packs it into a `Block`, which `setGestureConfig` then sends as its
 * `endData`.
 */
import type { LampColour } from './lampColour'
import type { Operation } from './operation'
import type { Block, SceneLampApi, SceneMusic } from './sceneLampApi'

interface Gesture {
  /** 0: a wave, 1: a hand held above the lamp. */
  gestureOperation: number
  number: number
  value: 0
}

interface NightLight extends LampColour {
  nightLightFlag: number
  lightness: number
  /**
   * A number, though the minutes are text: 7:05 is 7 and '05'.
   */
  startHour: number
  /** Two digits. */
  startMin: string
  /** Minutes. */
  duration: number
}

/** `ql438bBleApi` */
export interface MusicLampApi extends SceneLampApi {
  gestureContentData(gesture: Gesture): Block<'gestureContentData'>
  lightConfig: Operation<NightLight>
  albumConfig: Operation<{ type: number; albumId: number; voiceNumber: number; musicList: SceneMusic[] }>
  setGestureConfig: Operation<{ operation: 3; size: 1; endData: Block<'gestureContentData'> }>
}
