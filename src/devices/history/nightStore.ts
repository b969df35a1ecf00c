import type { KitFailure } from '../../platform/kit/operation'
import type { NightHandler, StoredNight } from '../../platform/kit/storedNights'
import type { Result } from '../../platform/result'
import type { NightEnd } from '../capabilities/monitor'

/** The nights that a monitor stores until a phone fetches them. */
export interface NightStore {
  /** The start times of the nights that the server lacks, for monitors that know them. */
  waiting?(): Promise<Result<number[], KitFailure>>
  /** For other monitors: learns what the server has. If that fails, nothing is fetched. */
  prepare?(): Promise<boolean>
  /**
   * The number of nights in one upload. Without it all nights are uploaded together, after the last was fetched: the
   * phone only remembers the newest one, so it would never fetch an earlier one that is missing.
   */
  batch?: number
  /** Seconds that the server may take for an upload. By default it has the same time as for any request. */
  uploadTime?(nights: number): number
  /**
   * Fetches the nights that the server lacks, until `listener` returns false. `tell` gets the progress if all nights
   * only come at the end.
   */
  fetch(listener: NightHandler, tell: (place: number, total: number) => void): Promise<Result<undefined, KitFailure>>
  /** Whether the night is long enough for a report. */
  isEnough(night: StoredNight): boolean
  /** Remembers that these nights needn't be fetched again: the server has them, or they are too short. */
  settle(nights: StoredNight[]): Promise<void>
}

/** The progress when all nights have been fetched. */
const FETCHED = 0.9

/**
 * Uploads nights while others are still being fetched, since the server takes longer than the monitor. Ends when the
 * server has all fetched nights.
 */
export async function uploadStoredNights(
  nightStore: NightStore,
  send: (nights: StoredNight[]) => Promise<boolean>,
  tell: (share: number) => void,
): Promise<NightEnd> {
  const { batch = Number.POSITIVE_INFINITY } = nightStore
  const unsent: StoredNight[] = []
  const tooShort: StoredNight[] = []
  /** No more nights are coming, so the rest is sent even if it is less than a batch. */
  let isLast = false
  let isRefused = false
  let sent = 0

  async function sendOn() {
    while (!isRefused && unsent.length && (isLast || unsent.length >= batch)) {
      const nights = unsent.splice(0, batch)
      isRefused = !(await send(nights))
      if (isRefused) return
      sent += nights.length
      await nightStore.settle(nights)
    }
  }

  let sending = Promise.resolve()
  const goOn = () => {
    sending = sending.then(sendOn)
  }

  if (nightStore.prepare && !(await nightStore.prepare())) return 'serverAway'
  const tellFetched = (place: number, total: number) => tell((FETCHED * (place + 1)) / total)
  const fetched = await nightStore.fetch((night, place, total) => {
    const pile = nightStore.isEnough(night) ? unsent : tooShort
    pile.push(night)
    tellFetched(place, total)
    goOn()
    return !isRefused
  }, tellFetched)
  // After a lost connection the fetched nights are sent, unless the monitor's nights have to stay together.
  isLast = fetched.ok || batch < Number.POSITIVE_INFINITY
  goOn()
  await sending
  if (isRefused) return 'serverAway'
  if (!fetched.ok) return 'monitorAway'
  if (tooShort.length) await nightStore.settle(tooShort)
  if (sent) return 'brought'
  if (tooShort.length) return 'tooShort'
  // Pillows that remember which nights the server has store every night. So if none is left, the server has them all.
  return nightStore.waiting ? 'noReport' : 'noNight'
}
