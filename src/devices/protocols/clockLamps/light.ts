import type { Light, Shine } from '../../capabilities/light'
import { isLitAlready, isOnly } from '../lightChange'
import { type ClockAnswer, type ClockLamp, clockOutcome, sleepAidOff } from './lamp'
import { endSleepAid } from './sleepAid'

const OPERATION = { off: 0, on: 1, brightness: 2 }

interface Switch {
  deviceType: number
  operation: number
  colorId: number
  brightness: number
}

/** The user chooses one of ten colours. `tellNow` sends the command. */
export function lightOf(lamp: ClockLamp, tellNow: (light: Switch) => Promise<ClockAnswer>): Light {
  const { last, state } = lamp
  const { deviceType } = lamp.device

  function operationFor({ lit, preset }: Partial<Shine>) {
    if (lit === false) return OPERATION.off
    if (lit || preset !== undefined) return OPERATION.on
    // The command for "off" also has a brightness, with which the light comes on the next time.
    return state.confirmed.light.lit ? OPERATION.brightness : OPERATION.off
  }

  async function send(
    change: Partial<Shine>,
    isWanted: () => boolean,
    confirmStep: (done: typeof sleepAidOff) => void,
  ) {
    if (isLitAlready(change, state)) return 'done'
    const operation = operationFor(change)
    const { preset: colorId, brightness: BRI } = state.shown.light
    if (operation === OPERATION.on) {
      // The light goes on also if the sleep aid couldn't be ended.
      if ((await endSleepAid(lamp)) === 'done') confirmStep(sleepAidOff)
      if (!isWanted()) return 'dropped'
    }
    // Begins anew, since the search for the clock may have taken longer.
    lamp.keepBrightness()
    const outcome = clockOutcome(await tellNow({ deviceType, operation, colorId, brightness: BRI }))
    if (outcome === 'done') last.remember({ lightColorId: colorId, lastColorId: colorId, BRI })
    return outcome
  }

  return {
    palettes: ['presets'],
    get state() {
      return state.shown.light
    },
    async set(change) {
      // The user has only opened the list of colours.
      if (isOnly(change, 'palette')) return 'done'
      lamp.keepBrightness()
      const operation = operationFor(change)
      return state.tell({
        subject: 'light',
        change,
        wish: { light: operation === OPERATION.on ? { ...change, lit: true } : change },
        // Switching off also ends the sleep aid.
        ends: operation === OPERATION.brightness ? [] : ['sleepAid'],
        isUrgent: change.lit === false,
        send,
      })
    },
  }
}
