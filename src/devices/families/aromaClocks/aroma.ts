/*
 * Connects the scent of a Bluetooth lamp and its timers to the app's common interfaces. `aromaOf`
 * turns each change into one command and remembers it once the lamp has confirmed. `aromaTimersOf`
 * asks the lamp for its list at each load; `read` turns the records into entries, and `write`
 * turns an entry back before `keep` sends it. The record inside an entry carries its number from
 * one save to the next.
 */
import type { AromaClockApi, AromaTimerRecord } from '../../../platform/kit/clockApi'
import type { AromaTimer, AromaTimers } from '../../capabilities/aroma'
import type { BluetoothLink } from '../../links/overBluetooth'
import { makeAroma, timerChoices } from '../../protocols/aroma'
import { type ClockLamp, clockOutcome } from '../../protocols/clockLamps/lamp'
import { freeNumber } from '../../protocols/freeNumber'

type Link = BluetoothLink<AromaClockApi>

/**
 * 0 is a real rate here, and off has its own number, so a rate must not be tested for being
 * truthy.
 */
const numbers = { slow: 0, moderate: 1, fast: 2, off: 3 }
const TIMER_NUMBERS = [1, 2, 3, 4]

interface Memory {
  /** `operation` 1: the scent was on last time. */
  settings: { readonly rate: number; readonly operation: number }
  remember(change: { rate: number; operation: number }): void
}

export const aromaOf = (link: Link, last: Memory, { state }: ClockLamp) =>
  makeAroma(
    state,
    numbers,
    () => last.settings.rate,
    async (on, rate) => {
      const command = { operation: Number(on), rate }
      const outcome = clockOutcome(await link.askNow('fragranceOperation', command))
      // After a failure the old values stay, so the next start doesn't rely on a rate that the
      // lamp never confirmed.
      if (outcome === 'done') last.remember(command)
      return outcome
    },
  )

const read = (record: AromaTimerRecord): AromaTimer => ({
  record,
  id: record.aromaId,
  on: record.aromaFlag === 1,
  hour: record.startHour,
  minute: record.startMin,
  lasts: record.duration,
})

/**
 * The old record is spread first, so that the entry's values replace its own while its `aromaId`
 * survives.
 */
const write = ({ record, on, hour, minute, lasts }: AromaTimer) => ({
  ...(record as AromaTimerRecord | undefined),
  startHour: hour,
  startMin: minute,
  duration: lasts,
  aromaFlag: Number(on),
  isValid: 1,
})

/** The timers are only stored in the lamp. */
export function aromaTimersOf(link: Link, { state, tell }: ClockLamp): AromaTimers {
  async function list() {
    const answer = (await state.ready()) ? await link.ask('getAromaTimeData', {}) : undefined
    // A failed request gives `undefined`, not an empty list. Records with `isValid` 0 are deleted
    // timers and are left out.
    return answer?.ok ? answer.data.filter(({ isValid }) => isValid) : undefined
  }
  async function newNumber() {
    const taken = (await list())?.map(({ aromaId }) => aromaId)
    return freeNumber(TIMER_NUMBERS, taken)
  }
  const keep = (timer: AromaTimerRecord) =>
    tell(`aroma timer ${timer.aromaId}`, () => link.askNow('aromaTimeConfig', timer))

  return {
    ...timerChoices,
    most: TIMER_NUMBERS.length,
    get news() {
      return state.news
    },
    load: async () => (await list())?.map(read),
    async save(timer) {
      const record = write(timer)
      const aromaId = record.aromaId ?? (await newNumber())
      // The numbers begin at 1, so this test can't reject a valid one.
      if (!aromaId) return 'failed'
      // The entry gets its number before the lamp answers: another try after a failure writes to
      // the same place.
      timer.record = { ...record, aromaId }
      return keep({ ...record, aromaId })
    },
    // Deleting is writing the same record with `isValid` 0, which `list` then skips.
    remove: ({ record }) => keep({ ...(record as AromaTimerRecord), isValid: 0 }),
  }
}
