import type { Evening } from '../capabilities/sleepAid'
import { colourFrom, colourText } from './lastSettings'
import { warmColour, warmthOf } from './warmth'

/** Of what a lamp was told last: how it helped its user to fall asleep. */
export const firstEvening = {
  sleepAidLightColor: '255,35,0,0',
  sleepAidLightBRI: 30,
  /** Minutes. */
  sleepAidDuration: 45,
  /** 0: none was chosen. */
  sleepAidMusicID: 0,
  sleepAidVolume: 5,
}
type LastEvening = typeof firstEvening

/** `playing`: what it plays now comes before what it played last; 0 is what it doesn't tell. */
export const eveningFrom = (last: LastEvening, playing?: { musicId: number; volume: number }) => ({
  warmth: warmthOf(colourFrom(last.sleepAidLightColor)),
  brightness: last.sleepAidLightBRI,
  track: playing?.musicId || last.sleepAidMusicID,
  volume: playing?.volume || last.sleepAidVolume,
  minutes: last.sleepAidDuration,
})

export const asLastEvening = ({ warmth, brightness, track, volume, minutes }: Evening): LastEvening => ({
  sleepAidLightColor: colourText(warmColour(warmth)),
  sleepAidLightBRI: brightness,
  sleepAidDuration: minutes,
  sleepAidMusicID: track,
  sleepAidVolume: volume,
})
