import type { SceneLampMode } from '../../../platform/kit/sceneLampApi'
import { firstEvening } from '../lastEvening'
import { colourText } from '../lastSettings'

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

/**
 * What a lamp that helps its user to fall asleep says of its settings. 0 is what it doesn't tell; and of what is off now it
 * doesn't know what its user has chosen since.
 */
export function settingsOfAid(mode: SceneLampMode, last: SceneLampSettings): Partial<SceneLampSettings> {
  const colour = mode.lightStatus ? toldColour(mode) : undefined
  const plays = mode.musicStatus === 1
  return {
    sleepAidLightColor: colour ? colourText(colour) : last.sleepAidLightColor,
    sleepAidLightBRI: (colour && mode.lightBrightness) || last.sleepAidLightBRI,
    sleepAidMusicID: (plays && mode.musicId) || last.sleepAidMusicID,
    sleepAidVolume: (plays && mode.volume) || last.sleepAidVolume,
    playMode: (plays && mode.playMode) || last.playMode,
  }
}
