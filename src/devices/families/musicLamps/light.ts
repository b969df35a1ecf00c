import { LAMP_LIGHT, LIGHT_MODE } from '../../../platform/kit/musicLampApi'
import { leaveMusicToDevice } from '../../music/player'
import { colourFrom, colourText } from '../lastSettings'
import type { Light, Palette, Shine } from '../light'
import type { MusicLamp } from './lamp'
import { WHITE } from './settings'
import { endSleepAid } from './sleepAid'

/** By the lamp's numbers for them. */
const palettes: Palette[] = ['white', 'colour', 'flow']

/** Which way the light flows; there is one. */
const FLOW = { fluxaySeqid: 2 } as const
const BRIGHTEST = 100
const UNTOLD = { r: 0, g: 0, b: 0, w: 0 }

export function lightOf(lamp: MusicLamp): Light {
  const { api, link, last, mode, ready, tell, wish } = lamp

  function now(): Shine {
    const { lightMode, customLightColor, BRI } = last.now
    const { lightStatus, sleepAssistStatus } = (link.state === 'connected' && mode.value) || {}
    return {
      lit: lightStatus === LAMP_LIGHT.light && sleepAssistStatus !== 1,
      palette: palettes[lightMode] ?? 'white',
      preset: 0,
      colour: colourFrom(customLightColor),
      brightness: BRI,
    }
  }

  async function set(change: Partial<Shine>) {
    if (!(await ready())) return 'failed'
    const before = now()
    const [only, more] = Object.keys(change)
    if (only === 'lit' && !more && change.lit === before.lit) return 'done'
    const { palette, colour, brightness } = { ...before, ...change }
    const lightMode = palettes.indexOf(palette)
    const flows = lightMode === LIGHT_MODE.flow
    const shown = lightMode === LIGHT_MODE.white ? { ...WHITE, w: colour.w } : colour
    const isOn = change.lit !== false
    if (isOn) {
      if (change.lit) leaveMusicToDevice()
      // The end of the sleep aid would take this light along.
      const ended = await endSleepAid(lamp)
      if (ended !== 'done') return ended
    }
    const outcome = await tell(
      'ligthSwitchOpertaion',
      {
        operation: Number(isOn),
        mode: 1,
        brightness: flows ? BRIGHTEST : brightness,
        lightMode,
        endData: api().lightData(lightMode, flows ? FLOW : shown),
      },
      isOn
        ? { lightStatus: LAMP_LIGHT.light, lightBrightness: brightness, ...(flows ? UNTOLD : shown) }
        : { lightStatus: LAMP_LIGHT.off },
    )
    if (outcome === 'done') last.note({ lightMode, customLightColor: colourText(colour), BRI: brightness })
    return outcome
  }

  return {
    palettes,
    get now() {
      return now()
    },
    set: (change) => wish('light', () => set(change)),
  }
}
