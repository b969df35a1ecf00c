import type { SleepAidSettings } from '../capabilities/sleepAid'
import { colourFrom, colourText } from './lastSettings'
import { warmColour, warmthOf } from './warmth'

/** The last sleep aid settings of a lamp, with their defaults. */
export const defaultSleepAid = {
  sleepAidLightColor: '255,35,0,0',
  sleepAidLightBRI: 30,
  /** Minutes. */
  sleepAidDuration: 45,
  /** 0: none chosen yet. */
  sleepAidMusicID: 0,
  sleepAidVolume: 5,
}
/** What the user can choose for `sleepAidDuration`. */
export const endChoices = { minutes: [15, 30, 45, 60] }

type LastSleepAid = typeof defaultSleepAid

/** `playing`: the current track and volume, which replace the last ones. 0 means unknown. */
export const sleepAidFrom = (last: LastSleepAid, playing?: { musicId: number; volume: number }) => ({
  warmth: warmthOf(colourFrom(last.sleepAidLightColor)),
  brightness: last.sleepAidLightBRI,
  track: playing?.musicId || last.sleepAidMusicID,
  volume: playing?.volume || last.sleepAidVolume,
  minutes: last.sleepAidDuration,
})

export const asLastSleepAid = ({
  warmth,
  brightness,
  track,
  volume,
  minutes,
}: Omit<SleepAidSettings, 'light' | 'music'>): LastSleepAid => ({
  sleepAidLightColor: colourText(warmColour(warmth)),
  sleepAidLightBRI: brightness,
  sleepAidDuration: minutes,
  sleepAidMusicID: track,
  sleepAidVolume: volume,
})
