import type { SceneLampMode } from '../../../platform/kit/sceneLampApi'
import { colourText } from '../lastSettings'
import { defaultSleepAid } from '../lastSleepAid'

/** The last settings of a lamp, with their defaults. Each of the two lamps adds a few. */
export const defaultSettings = {
  ...defaultSleepAid,
  sleepAidDuration: 30,
  /** The chosen colour. Both are the same here. */
  lightColorId: 0,
  lastColorId: 0,
  BRI: 100,
  /** The last colour of the light, not of the sleep aid. */
  customLightColor: '255,100,0,255',
  /** 2: repeats one track. */
  playMode: 2,
}
/** `rate`: of the scent, if the lamp has one; 0 once the user has switched it off. */
export type SceneLampSettings = typeof defaultSettings & { rate?: number }

/** If all values are 0, the report has no colour. */
export function reportedColour({ r, g, b, w }: SceneLampMode) {
  return r || g || b || w ? { r, g, b, w } : undefined
}

/**
 * The sleep aid settings in a report. 0 means unknown. For a light or music that is off, the lamp doesn't know the
 * user's latest choice, so the last settings stay.
 */
export function sleepAidSettingsFrom(mode: SceneLampMode, last: SceneLampSettings): Partial<SceneLampSettings> {
  const colour = mode.lightStatus ? reportedColour(mode) : undefined
  const plays = mode.musicStatus === 1
  return {
    sleepAidLightColor: colour ? colourText(colour) : last.sleepAidLightColor,
    sleepAidLightBRI: (colour && mode.lightBrightness) || last.sleepAidLightBRI,
    sleepAidMusicID: (plays && mode.musicId) || last.sleepAidMusicID,
    sleepAidVolume: (plays && mode.volume) || last.sleepAidVolume,
    playMode: (plays && mode.playMode) || last.playMode,
    ...(mode.aromaStatus && { rate: mode.aromaStatus }),
  }
}
