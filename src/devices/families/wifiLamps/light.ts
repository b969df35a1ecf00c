import { CUSTOM_COLOUR, LIGHT_STATUS } from '../../../platform/kit/lampTcpApi'
import type { Light, Shine } from '../light'
import { colourFrom } from '../shared/lastSettings'
import type { WifiLamp } from './lamp'

const OPERATION = { off: 0, on: 2, brightness: 4 }
const { normal, custom, off } = LIGHT_STATUS

/** Whoever chooses a colour wants to see it; the brightness may be set in the dark. */
function operationFor({ lit, preset, colour }: Partial<Shine>) {
  if (lit === false) return OPERATION.off
  return lit || preset !== undefined || colour ? OPERATION.on : OPERATION.brightness
}

/** Nobody chose anything: to look at the other colours is no choice, and it needn't be lit twice. */
function changesNothing(change: Partial<Shine>, { lit }: Shine) {
  const [only, more] = Object.keys(change)
  return !more && (only === 'palette' || (only === 'lit' && change.lit === lit))
}

export function lightOf({ device: { deviceType }, link, last, mode, ready, tell, settled }: WifiLamp): Light {
  function now(): Shine {
    const { lastColorId, lightColorId, customLightColor, BRI } = last.now
    return {
      lit: link.state === 'connected' && [normal, custom].includes(mode.value?.lightStatus ?? off),
      palette: lastColorId === CUSTOM_COLOUR ? 'colour' : 'presets',
      preset: lightColorId,
      colour: colourFrom(customLightColor),
      brightness: BRI,
    }
  }

  return {
    palettes: ['presets', 'colour'],
    get now() {
      return now()
    },
    async set(change) {
      await ready()
      if (change.lit) await settled()
      if (changesNothing(change, now())) return 'done'
      const { palette, preset, colour, brightness } = { ...now(), ...change }
      const operationCode = operationFor(change)
      const isOwn = palette === 'colour'
      const colorId = isOwn ? CUSTOM_COLOUR : preset
      if (operationCode === OPERATION.off) {
        return tell(
          'lightOperation',
          { light: { deviceType, operationCode, colorId, brightness } },
          { lightStatus: off, musicStatus: 0 },
        )
      }
      const light = { deviceType, operationCode, colorId, brightness, ...(isOwn && colour) }
      const isOn = operationCode === OPERATION.on || now().lit
      const then = isOn && {
        lightStatus: isOwn ? custom : normal,
        // Other light ends the sleep aid.
        musicStatus: 0,
        light: { blinkMode: 0, ...colour, colorId, BRI: brightness },
      }
      const outcome = await tell('lightOperation', { light }, then || {})
      if (outcome === 'done') last.note({ BRI: brightness })
      return outcome
    },
  }
}
