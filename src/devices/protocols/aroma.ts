import type { Aroma, AromaRate } from '../capabilities/aroma'
import type { Outcome } from '../capabilities/outcome'

/** `status`: the lamp's own number for the rate; missing if unknown. */
export interface AromaStatus {
  status?: number
}

/** New timers, and how many minutes the user can let them last: from half an hour to eight hours. */
export const timerChoices = {
  newTimer: () => ({ on: true, hour: 21, minute: 0, lasts: 90 }),
  choices: { lasts: Array.from({ length: 16 }, (_, place) => 30 * (place + 1)) },
}

interface State {
  readonly shown: { aroma: AromaStatus }
  tell(order: {
    subject: 'aroma'
    change: AromaStatus
    wish: { aroma: AromaStatus }
    isUrgent: boolean
    send(): Promise<Outcome>
  }): Promise<Outcome>
}

/** `numbers`: the lamp's numbers for the rates and for "off". `last`: the number of the last rate. */
export function makeAroma(
  state: State,
  numbers: Record<AromaRate | 'off', number>,
  last: () => number,
  tellNow: (on: boolean, rate: number) => Promise<Outcome>,
): Aroma {
  const nameOf = (status?: number) => (['slow', 'moderate', 'fast'] as const).find((name) => numbers[name] === status)

  function now() {
    const rate = nameOf(state.shown.aroma.status)
    return { on: rate !== undefined, rate: rate ?? nameOf(last()) ?? 'moderate' }
  }

  return {
    get state() {
      return now()
    },
    set({ on = true, rate = now().rate }) {
      const aroma = { status: on ? numbers[rate] : numbers.off }
      const send = () => tellNow(on, numbers[rate])
      return state.tell({ subject: 'aroma', change: aroma, wish: { aroma }, isUrgent: !on, send })
    },
  }
}
