import type { LampColour } from '../../../platform/kit/lampColour'
import { LIGHT_MODE } from '../../../platform/kit/sceneLampApi'
import type { Palette } from '../../capabilities/light'
import type { BoundDevice } from '../../kinds/boundDevice'
import { colourFrom, colourText, lastSettings } from '../../protocols/lastSettings'
import type { LightChoice } from '../../protocols/sceneLamps/lamp'
import { first, toldColour } from '../../protocols/sceneLamps/settings'

export const musicLampSettings = (device: BoundDevice) =>
  lastSettings(device, 'ql438B', { ...first, lightMode: LIGHT_MODE.white })

/** By the lamp's numbers for them. */
const palettes: Palette[] = ['white', 'colour', 'flow']

/** Which way the light flows; there is one. */
const FLOW = { fluxaySeqid: 2 } as const
const BRIGHTEST = 100

/** White light is this colour, with more or less white in it: that of the user's own colour. */
const WHITE = { r: 255, g: 100, b: 0 }

const hue = ({ r, g, b }: Omit<LampColour, 'w'>) => [r, g, b].join()

/** The lamp tells a colour and not how it was chosen: only what doesn't fit the last way was chosen in another one. */
function lightModeOf(colour: LampColour, own: LampColour, last: number) {
  const { white, colour: coloured } = LIGHT_MODE
  const isWhite = hue(colour) === hue(WHITE)
  const fits = (isWhite && last !== coloured) || (hue(colour) === hue(own) && last !== white)
  return fits ? last : isWhite ? white : coloured
}

/** White, a colour of one's own, or light that flows by itself. */
export function choiceOf({ now: last, note }: ReturnType<typeof musicLampSettings>): LightChoice {
  const { white, flow } = LIGHT_MODE
  return {
    palettes,
    now: () => ({
      palette: palettes[last.lightMode] ?? 'white',
      preset: 0,
      colour: colourFrom(last.customLightColor),
    }),
    tell({ palette, colour, brightness }) {
      const lightMode = palettes.indexOf(palette)
      if (lightMode === flow) return { lightMode, light: FLOW, brightness: BRIGHTEST }
      return { lightMode, light: lightMode === white ? { ...WHITE, w: colour.w } : colour, brightness }
    },
    note({ palette, colour, brightness }) {
      note({ lightMode: palettes.indexOf(palette), customLightColor: colourText(colour), BRI: brightness })
    },
    hear(mode) {
      const colour = toldColour(mode)
      const own = colourFrom(last.customLightColor)
      const lightMode = colour ? lightModeOf(colour, own, last.lightMode) : last.lightMode
      note({
        lightMode,
        // Flowing light is always bright.
        BRI: (lightMode !== flow && mode.lightBrightness) || last.BRI,
        customLightColor: colour
          ? colourText(lightMode === white ? { ...own, w: colour.w } : colour)
          : last.customLightColor,
      })
    },
  }
}
