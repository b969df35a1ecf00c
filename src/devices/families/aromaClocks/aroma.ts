import type { AromaClockApi, AromaTimerRecord } from '../../../platform/kit/clockApi'
import type { BluetoothLink } from '../../links/overBluetooth'
import type { Aroma, AromaRate, AromaTimer, AromaTimers } from '../aroma'
import type { ClockLamp } from '../clockLamps/lamp'
import { freePlace } from '../shared/freePlace'
import { inTurn } from '../shared/inTurn'

type Link = BluetoothLink<AromaClockApi>

const rates: AromaRate[] = ['slow', 'moderate', 'fast']
const OFF = rates.length

interface Memory {
  /** 1: it was on at its last use. */
  now: { readonly rate: number; readonly operation: number }
  note(change: { rate: number; operation: number }): void
}

export function aromaOf(link: Link, last: Memory, { mode, ready, tell }: ClockLamp): Aroma {
  function now() {
    const told = (link.state === 'connected' && mode.value?.aromaStatus) || 0
    const isOn = link.state === 'connected' && rates[mode.value?.aromaStatus ?? OFF] !== undefined
    return { on: isOn, rate: rates[isOn ? told : last.now.rate] ?? 'moderate' }
  }

  async function send(change: Partial<Aroma['now']>) {
    if (!(await ready())) return 'failed'
    const { on = true, rate: name = now().rate } = change
    const [operation, rate] = [Number(on), rates.indexOf(name)]
    const outcome = await tell(() => link.ask('fragranceOperation', { operation, rate }), {
      aromaStatus: on ? rate : OFF,
    })
    if (outcome === 'done') last.note({ operation, rate })
    return outcome
  }

  return {
    get now() {
      return now()
    },
    set: inTurn(send, ({ on }) => on === false).set,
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
  const keep = (timer: AromaTimerRecord) => tell(() => link.ask('aromaTimeConfig', timer))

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
