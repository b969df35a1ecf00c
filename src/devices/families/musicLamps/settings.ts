import type { LampColour } from '../../../platform/kit/lampColour'
import { LIGHT_MODE, type MusicLampMode } from '../../../platform/kit/musicLampApi'
import type { BoundDevice } from '../../kinds/boundDevice'
import { colourFrom, colourText, lastSettings } from '../lastSettings'

const first = {
  lightColorId: 0,
  lastColorId: 0,
  BRI: 100,
  /** The last one of the user's own. Its white is also that of white light. */
  customLightColor: '255,100,0,255',
  lightMode: LIGHT_MODE.white,
  sleepAidLightColor: '255,35,0,0',
  sleepAidLightBRI: 30,
  /** Minutes. */
  sleepAidDuration: 30,
  /** 0: none was chosen. */
  sleepAidMusicID: 0,
  sleepAidVolume: 5,
  /** 2: the same track again. */
  playMode: 2,
}
export type MusicLampSettings = typeof first

export const musicLampSettings = (device: BoundDevice) => lastSettings(device, 'ql438B', first)

/** White light is this colour, with more or less white in it. */
export const WHITE = { r: 255, g: 100, b: 0 }

const hue = ({ r, g, b }: Omit<LampColour, 'w'>) => [r, g, b].join()

/** The lamp tells a colour and not how it was chosen: only what doesn't fit the last way was chosen in another one. */
function lightModeOf(colour: LampColour, own: LampColour, last: number) {
  const { white, colour: coloured } = LIGHT_MODE
  const isWhite = hue(colour) === hue(WHITE)
  const fits = (isWhite && last !== coloured) || (hue(colour) === hue(own) && last !== white)
  return fits ? last : isWhite ? white : coloured
}

/** What the lamp's report says of its settings. 0 is what it doesn't tell. */
export function settingsFrom(mode: MusicLampMode, last: MusicLampSettings): Partial<MusicLampSettings> {
  const { r, g, b, w, lightBrightness, musicId, volume, playMode } = mode
  const colour = { r, g, b, w }
  const isTold = Boolean(r || g || b || w)
  if (mode.sleepAssistStatus === 1) {
    return {
      sleepAidLightColor: isTold ? colourText(colour) : last.sleepAidLightColor,
      sleepAidLightBRI: lightBrightness || last.sleepAidLightBRI,
      sleepAidMusicID: musicId || last.sleepAidMusicID,
      sleepAidVolume: volume || last.sleepAidVolume,
      playMode: playMode || last.playMode,
    }
  }
  const own = colourFrom(last.customLightColor)
  const lightMode = isTold ? lightModeOf(colour, own, last.lightMode) : last.lightMode
  const { white, flow } = LIGHT_MODE
  return {
    lightMode,
    // Flowing light is always bright.
    BRI: (lightMode !== flow && lightBrightness) || last.BRI,
    customLightColor: isTold ? colourText(lightMode === white ? { ...own, w } : colour) : last.customLightColor,
  }
}
