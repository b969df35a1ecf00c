import type { AromaClockApi, AromaTimerRecord } from '../../../platform/kit/clockApi'
import type { BluetoothLink } from '../../links/overBluetooth'
import type { Aroma, AromaRate, AromaTimer, AromaTimers } from '../aroma'
import { agreed, type ClockLamp } from '../clockLamps/lamp'
import { freePlace } from '../shared/freePlace'

type Link = BluetoothLink<AromaClockApi>

const rates: AromaRate[] = ['slow', 'moderate', 'fast']
const OFF = rates.length

interface Memory {
  /** 1: it was on at its last use. */
  now: { readonly rate: number; readonly operation: number }
  note(change: { rate: number; operation: number }): void
}

export function aromaOf(link: Link, last: Memory, { state }: ClockLamp): Aroma {
  function now() {
    const rate = rates[state.now.scent.status ?? OFF]
    return { on: rate !== undefined, rate: rate ?? rates[last.now.rate] ?? 'moderate' }
  }

  return {
    get now() {
      return now()
    },
    set({ on = true, rate: name = now().rate }) {
      const [operation, rate] = [Number(on), rates.indexOf(name)]
      return state.tell({
        matter: 'scent',
        change: { operation, rate },
        wish: { scent: { status: on ? rate : OFF } },
        isUrgent: !on,
        async send(command) {
          const outcome = agreed(await link.askNow('fragranceOperation', command))
          if (outcome === 'done') last.note(command)
          return outcome
        },
      })
    },
  }
}

const read = (record: AromaTimerRecord): AromaTimer => ({
  record,
  on: record.aromaFlag === 1,
  hour: record.startHour,
  minute: record.startMin,
  minutes: record.duration,
})

const write = ({ record, on, hour, minute, minutes }: AromaTimer) => ({
  ...(record as AromaTimerRecord | undefined),
  startHour: hour,
  startMin: minute,
  duration: minutes,
  aromaFlag: Number(on),
  isValid: 1,
})

/** The lamp keeps them itself. */
export function aromaTimersOf(link: Link, { ready, tell }: ClockLamp): AromaTimers {
  async function list() {
    const answer = (await ready()) ? await link.ask('getAromaTimeData', {}) : undefined
    return answer?.ok ? answer.data.filter(({ isValid }) => isValid) : undefined
  }
  const keep = (timer: AromaTimerRecord) =>
    tell(`aroma timer ${timer.aromaId}`, () => link.askNow('aromaTimeConfig', timer))

  return {
    load: async () => (await list())?.map(read),
    async save(timer) {
      const record = write(timer)
      const aromaId = record.aromaId ?? freePlace((await list())?.map(({ aromaId }) => aromaId))
      if (!aromaId) return 'failed'
      timer.record = { ...record, aromaId }
      return keep({ ...record, aromaId })
    },
    remove: ({ record }) => keep({ ...(record as AromaTimerRecord), isValid: 0 }),
  }
}
