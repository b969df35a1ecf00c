import { LIGHT_MODE } from '../../../platform/kit/sceneLampApi'
import type { BoundDevice } from '../../../platform/server/deviceRecords'
import { colourFrom, colourText, lastSettings } from '../../protocols/lastSettings'
import type { LightChoice } from '../../protocols/sceneLamps/lamp'
import { defaultSettings, reportedColour } from '../../protocols/sceneLamps/settings'

/** `rate`: of the scent, 1 slow to 3 fast; 0 once the user has switched it off. */
export const aromaLightSettings = (device: BoundDevice) =>
  lastSettings(device, 'rv22605', {
    ...defaultSettings,
    customLightColor: '232,186,32,0',
    sleepAidMusicID: 30001,
    rate: 2,
    /** 1 once this phone has sent the lamp its tracks. */
    hasAlbum: 0,
  })
export type AromaLightSettings = ReturnType<typeof aromaLightSettings>

/** The ten colours of this lamp. The first two are white, the last one changes through all colours. */
const colours = [
  '232,186,32,0',
  '180,179,160,0',
  '255,9,6,0',
  '239,30,0,0',
  '255,109,0,0',
  '159,255,0,0',
  '1,228,46,0',
  '0,113,255,0',
  '182,0,168,0',
  '0,0,0,0',
]
const WHITES = 2

function lightModeOf(preset: number) {
  const { white, colour, flow } = LIGHT_MODE
  if (preset < WHITES) return white
  return preset === colours.length - 1 ? flow : colour
}

/** The user chooses one of ten colours. */
export function choiceOf(last: AromaLightSettings): LightChoice {
  return {
    palettes: ['presets'],
    now: () => ({
      palette: 'presets',
      preset: last.settings.lastColorId,
      colour: colourFrom(last.settings.customLightColor),
    }),
    encode({ preset, brightness }) {
      const light = colourFrom(colours[preset] ?? colours[0])
      return { lightMode: lightModeOf(preset), light: { ...light, brightness }, brightness }
    },
    remember({ preset, brightness: BRI }) {
      last.remember({ lightColorId: preset, lastColorId: preset, customLightColor: colours[preset], BRI })
    },
    adopt(mode) {
      const colour = reportedColour(mode)
      // Another phone may have chosen the colour.
      const preset = colour ? colours.indexOf(colourText(colour)) : -1
      last.remember({
        ...(colour && { customLightColor: colourText(colour) }),
        ...(preset >= 0 && { lightColorId: preset, lastColorId: preset }),
        BRI: mode.lightBrightness || last.settings.BRI,
      })
    },
  }
}
