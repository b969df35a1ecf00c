/*
 * Turns a change of the light into one lamp command. `set` passes the change and the wished state
 * to `state.tell`, and `send` then reads the values back from `state.shown.light`, so the command
 * carries preset or colour and brightness even if the change names only one. The shine is
 * remembered after the lamp has answered `done`.
 */
import { CUSTOM_COLOUR } from '../../../platform/kit/lampTcpApi'
import type { Light, Shine } from '../../capabilities/light'
import { isLitAlready, isOnly } from '../../protocols/lightChange'
import type { WifiLamp } from './lamp'
import { asLastShine } from './settings'

const OPERATION = { off: 0, on: 2, brightness: 4 }

/** A new colour also switches the light on, a new brightness doesn't. */
function operationFor({ lit, preset, colour }: Partial<Shine>) {
  // `lit: false` wins over whatever else the change holds. Otherwise `{ preset: 0 }` gives 2,
  // because 0 is a preset too, and `{ brightness: 40 }` gives 4.
  if (lit === false) return OPERATION.off
  return lit || preset !== undefined || colour ? OPERATION.on : OPERATION.brightness
}

export function lightOf({ device: { deviceType }, last, state, tellNow }: WifiLamp): Light {
  async function send(change: Partial<Shine>) {
    if (isLitAlready(change, state)) return 'done'
    const shine = state.shown.light
    const { palette, preset, colour, brightness } = shine
    const isOwn = palette === 'colour'
    const operationCode = operationFor(change)
    const light = { deviceType, operationCode, colorId: isOwn ? CUSTOM_COLOUR : preset, brightness }
    const outcome = await tellNow('lightOperation', {
      light: isOwn && operationCode !== OPERATION.off ? { ...light, ...colour } : light,
    })
    // A failed command leaves the remembered shine as it was.
    if (outcome === 'done') last.remember(asLastShine(shine))
    return outcome
  }

  return {
    palettes: ['presets', 'colour'],
    get state() {
      return state.shown.light
    },
    async set(change) {
      // The user has only opened another palette.
      if (isOnly(change, 'palette')) return 'done'
      const operation = operationFor(change)
      return state.tell({
        subject: 'light',
        change,
        wish: { light: operation === OPERATION.on ? { ...change, lit: true } : change },
        // Switching the light on or off ends the others.
        ends: operation === OPERATION.brightness ? [] : ['sleepAid', 'relax'],
        isUrgent: change.lit === false,
        send,
      })
    },
  }
}
