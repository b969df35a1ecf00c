import type { Outcome } from './outcome'

/** An alarm or a timer. */
export interface Time<Own extends object = object> {
  /** The number that the server or the device has given it. Missing while it is new. */
  id?: number
  /**
   * The family's own record, if the entry has been saved before. It is sent back complete, with fields that no screen
   * shows.
   */
  record?: Own
  on: boolean
  hour: number
  minute: number
  /** Bits: Monday is 1, Tuesday 2, Sunday 64; 0 is once. `undefined` is every day. */
  days?: number
  /**
   * When it was changed last, in epoch seconds, if that is stored. An alarm that rings once does so within a day of it.
   */
  since?: number
}

/** All alarms or timers of a device. */
export interface Times<Entry extends Time> {
  /** How many of them the device can store. */
  most: number
  /** They are stored only in the device, not on the server. */
  inDevice?: true
  /** Reactive: changes when the device reports something. The entries may have changed, too. */
  readonly news?: number
  /** `undefined` if they can't be loaded. */
  load(): Promise<Entry[] | undefined>
  /** Also puts the new record into the entry, so that saving it again doesn't add a second one. */
  save(entry: Entry): Promise<Outcome>
  /** Switches it on or off, if the device has a command for that. */
  turn?(entry: Entry): Promise<Outcome>
  remove(entry: Entry): Promise<Outcome>
  /** Call this after a reset, which has deleted them in the device. */
  lose?(): Promise<void>
}

/** An alarm without repeat counts as rung this many milliseconds after its time. */
const RINGING_TIME = 5000

/**
 * Whether an alarm without repeat has rung at `now`, in epoch milliseconds. Neither the server nor the lamp switches it
 * off then. Where the time of setting isn't stored this is unknown, and the answer is `false`.
 */
export function hasRung({ days, since, hour, minute }: Time, now: number): boolean {
  if (days || since === undefined) return false
  const ring = new Date(1000 * since)
  ring.setHours(hour, minute)
  // The next day has 23 or 25 hours when the clocks change.
  if (ring.getTime() <= 1000 * since) ring.setDate(ring.getDate() + 1)
  return now - ring.getTime() >= RINGING_TIME
}
