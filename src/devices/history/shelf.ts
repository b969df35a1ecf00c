import type { KitFailure } from '../../platform/kit/operation'
import type { NightHandler, StoredNight } from '../../platform/kit/storedNights'
import type { Result } from '../../platform/result'

/** Where a monitor keeps its nights until a phone comes. */
export interface NightShelf {
  /** Starts of the nights that the server lacks, where the monitor can tell. */
  waiting?(): Promise<Result<number[], KitFailure>>
  /** Learns what the server has, where the monitor doesn't know. Without an answer nothing is fetched. */
  prepare?(): Promise<boolean>
  /** So many go to the server at once, and stay there when the monitor is lost. Without it all go together or none. */
  batch?: number
  /**
   * Hands over the nights that the server lacks. An answer of false ends it. `tell` hears how far it is where they come
   * all at once.
   */
  fetch(hear: NightHandler, tell: (place: number, total: number) => void): Promise<Result<undefined, KitFailure>>
  /** Long enough for a report. */
  isEnough(night: StoredNight): boolean
  /** These needn't be handed over again: the server has them, or they are too short. */
  settle(nights: StoredNight[]): Promise<void>
}

/** `away`: the monitor was lost. `refused`: the server didn't take them, and nothing more was sent. */
type ShelfEnd = 'empty' | 'tooShort' | 'emptied' | 'away' | 'refused'

/** What of the work is done when all nights have left the monitor. */
const FETCHED = 0.9

/**
 * Fetches, sends and settles at the same time: a monitor hands over a night in less time than the server takes.
 * It is over when the server has every night that was handed over, which is later than the transfer's end.
 */
export async function emptyShelf(
  shelf: NightShelf,
  send: (nights: StoredNight[]) => Promise<boolean>,
  tell: (share: number) => void,
): Promise<ShelfEnd> {
  const { batch = Number.POSITIVE_INFINITY } = shelf
  const waiting: StoredNight[] = []
  const tooShort: StoredNight[] = []
  let isLast = false
  let isRefused = false
  let sent = 0

  async function sendOn() {
    while (!isRefused && waiting.length && (isLast || waiting.length >= batch)) {
      const nights = waiting.splice(0, batch)
      isRefused = !(await send(nights))
      if (isRefused) return
      sent += nights.length
      await shelf.settle(nights)
    }
  }

  let sending = Promise.resolve()
  const goOn = () => {
    sending = sending.then(sendOn)
  }

  if (shelf.prepare && !(await shelf.prepare())) return 'refused'
  const tellFetched = (place: number, total: number) => tell((FETCHED * (place + 1)) / total)
  const fetched = await shelf.fetch((night, place, total) => {
    const pile = shelf.isEnough(night) ? waiting : tooShort
    pile.push(night)
    tellFetched(place, total)
    goOn()
    return !isRefused
  }, tellFetched)
  isLast = fetched.ok || batch < Number.POSITIVE_INFINITY
  goOn()
  await sending
  if (isRefused) return 'refused'
  if (!fetched.ok) return 'away'
  if (tooShort.length) await shelf.settle(tooShort)
  if (sent) return 'emptied'
  return tooShort.length ? 'tooShort' : 'empty'
}
