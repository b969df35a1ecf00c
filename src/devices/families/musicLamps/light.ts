import type { LampColour } from '../../../platform/kit/lampColour'
import { LIGHT_MODE } from '../../../platform/kit/sceneLampApi'
import type { BoundDevice } from '../../../platform/server/deviceRecords'
import type { Palette } from '../../capabilities/light'
import { colourFrom, colourText, lastSettings } from '../../protocols/lastSettings'
import type { LightChoice } from '../../protocols/sceneLamps/lamp'
import { defaultSettings, reportedColour } from '../../protocols/sceneLamps/settings'

export const musicLampSettings = (device: BoundDevice) =>
  lastSettings(device, 'ql438B', { ...defaultSettings, lightMode: LIGHT_MODE.white })

/** The index is the lamp's number for the mode. */
const palettes: Palette[] = ['white', 'colour', 'flow']

/** The only pattern of flowing light. */
const FLOW = { fluxaySeqid: 2 } as const
const BRIGHTEST = 100

/** White light has this colour, and the `w` of the user's own colour. */
const WHITE = { r: 255, g: 100, b: 0 }

const hue = ({ r, g, b }: Omit<LampColour, 'w'>) => [r, g, b].join()

/**
 * The lamp reports a colour, but not its mode. The last mode counts, unless the colour doesn't fit it. Flowing light
 * may report white or the user's own colour.
 */
function lightModeOf(colour: LampColour, own: LampColour, last: number) {
  const { white, colour: coloured } = LIGHT_MODE
  const isWhite = hue(colour) === hue(WHITE)
  const isOwn = hue(colour) === hue(own)
  if (isWhite && last !== coloured) return last
  if (isOwn && last !== white) return last
  return isWhite ? white : coloured
}

/** The user chooses white, a colour, or flowing light. */
export function choiceOf(last: ReturnType<typeof musicLampSettings>): LightChoice {
  const { white, flow } = LIGHT_MODE
  return {
    palettes,
    now: () => ({
      palette: palettes[last.settings.lightMode] ?? 'white',
      preset: 0,
      colour: colourFrom(last.settings.customLightColor),
    }),
    encode({ palette, colour, brightness }) {
      const lightMode = palettes.indexOf(palette)
      if (lightMode === flow) return { lightMode, light: FLOW, brightness: BRIGHTEST }
      return { lightMode, light: lightMode === white ? { ...WHITE, w: colour.w } : colour, brightness }
    },
    remember({ palette, colour, brightness }) {
      last.remember({ lightMode: palettes.indexOf(palette), customLightColor: colourText(colour), BRI: brightness })
    },
    adopt(mode) {
      const colour = reportedColour(mode)
      const { customLightColor, lightMode: lastMode, BRI } = last.settings
      const own = colourFrom(customLightColor)
      const lightMode = colour ? lightModeOf(colour, own, lastMode) : lastMode
      last.remember({
        lightMode,
        // Flowing light is always bright.
        BRI: (lightMode !== flow && mode.lightBrightness) || BRI,
        customLightColor: colour
          ? colourText(lightMode === white ? { ...own, w: colour.w } : colour)
          : customLightColor,
      })
    },
  }
}
