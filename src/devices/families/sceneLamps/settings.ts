import type { SceneLampMode } from '../../../platform/kit/sceneLampApi'
import { firstEvening } from '../shared/lastEvening'
import { colourText } from '../shared/lastSettings'

/** What both lamps were told last. Each has a few more. */
export const first = {
  ...firstEvening,
  sleepAidDuration: 30,
  lightColorId: 0,
  lastColorId: 0,
  BRI: 100,
  /** The last one that shone for its user. */
  customLightColor: '255,100,0,255',
  /** 2: the same track again. */
  playMode: 2,
}
export type SceneLampSettings = typeof first

/** A report of 0 in all of them tells no colour. */
export function toldColour({ r, g, b, w }: SceneLampMode) {
  return r || g || b || w ? { r, g, b, w } : undefined
}

/** What a lamp that helps somebody to fall asleep says of its settings. 0 is what it doesn't tell. */
export function settingsOfAid(mode: SceneLampMode, last: SceneLampSettings): Partial<SceneLampSettings> {
  const colour = toldColour(mode)
  return {
    sleepAidLightColor: colour ? colourText(colour) : last.sleepAidLightColor,
    sleepAidLightBRI: mode.lightBrightness || last.sleepAidLightBRI,
    sleepAidMusicID: mode.musicId || last.sleepAidMusicID,
    sleepAidVolume: mode.volume || last.sleepAidVolume,
    playMode: mode.playMode || last.playMode,
  }
}
