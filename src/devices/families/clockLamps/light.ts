/*
 * Turns a change of the light into one lamp command with operation, colour and brightness. What
 * the change leaves out comes from the last settings, which are updated only when the lamp has
 * obeyed. Whether the light is lit is read from the reported work mode instead.
 */
import type { Light, Shine } from '../light'
import { inTurn } from '../shared/inTurn'
import type { ClockAnswer, ClockLamp } from './lamp'

const OPERATION = { off: 0, on: 1, brightness: 2 }
const ONLY_LIGHT = { lightStatus: 1, sleepAidStatus: 0, sleepAidLightStatus: 0, sleepAidMusicStatus: 0 }

interface Switch {
  deviceType: number
  operation: number
  colorId: number
  brightness: number
}

/** It knows ten colours. `send`: how it is told. */
export function lightOf(
  { device: { deviceType }, link, last, mode, ready, tell, settled }: ClockLamp,
  send: (light: Switch) => Promise<ClockAnswer>,
): Light {
  function now(): Shine {
    const { lightStatus = 0, sleepAidStatus = 0 } = (link.state === 'connected' && mode.value) || {}
    // Without a connection or a report both count as 0, so the light is shown as off.
    return {
      lit: lightStatus === 1 && !sleepAidStatus,
      palette: 'presets',
      preset: last.now.lastColorId,
      colour: { r: 0, g: 0, b: 0, w: 0 },
      brightness: last.now.BRI,
    }
  }

  // While it is lit, `{ brightness: 40 }` gives 2; in the dark it gives 0, which carries the new
  // brightness without lighting up. A preset alone switches the light on.
  function operationFor({ lit, preset }: Partial<Shine>) {
    if (lit === false) return OPERATION.off
    if (lit || preset !== undefined) return OPERATION.on
    // In the dark a brightness is only remembered.
    return now().lit ? OPERATION.brightness : OPERATION.off
  }

  /** To look at the colours is no choice, and what shines, for whatever reason, needn't be lit. */
  function changesNothing(change: Partial<Shine>) {
    // Only a change of a single key can be skipped: `{ lit: true, preset: 5 }` still goes to a
    // lamp that is lit.
    const [only, more] = Object.keys(change)
    const { lightStatus, sleepAidStatus } = mode.value ?? {}
    return !more && (only === 'palette' || (change.lit && lightStatus && !sleepAidStatus))
  }

  async function obey(change: Partial<Shine>) {
    if (!(await ready())) return 'failed'
    // `changesNothing` compares with the reported mode, so that has to settle first.
    if (change.lit) await settled()
    if (changesNothing(change)) return 'done'
    const operation = operationFor(change)
    const { preset: colorId, brightness } = { ...now(), ...change }
    const then = operation === OPERATION.on ? ONLY_LIGHT : operation === OPERATION.off ? { lightStatus: 0 } : {}
    const outcome = await tell(() => send({ deviceType, operation, colorId, brightness }), { ...then, colorId })
    if (outcome === 'done') last.note({ lightColorId: colorId, lastColorId: colorId, BRI: brightness })
    return outcome
  }

  const { set } = inTurn(obey, ({ lit }) => lit === false)
  return {
    palettes: ['presets'],
    endsSleepAid: true,
    get now() {
      return now()
    },
    set,
  }
}
