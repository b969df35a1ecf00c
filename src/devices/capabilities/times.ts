import type { Outcome } from './outcome'

/** Something that a device does by itself at its time: it wakes, or scents the bedroom. */
export interface Time<Own extends object = object> {
  /** The family's own record, once there is one. It goes back whole, with all that only the family knows. */
  record?: Own
  on: boolean
  hour: number
  minute: number
  /** Monday is 1, Tuesday 2, Sunday 64; 0 is once. Without any it comes every day. */
  days?: number
  /** Epoch seconds of its last change, where somebody notes it: what comes once does so within a day. */
  since?: number
}

/** All of a device's. */
export interface Times<Entry extends Time> {
  /** Only the device itself can tell them, no server. */
  inDevice?: true
  /** Nothing when they can't be told. */
  load(): Promise<Entry[] | undefined>
  /** Also keeps in the entry's record what the server has made of it: saved once more it is the same one. */
  save(entry: Entry): Promise<Outcome>
  /** Only switches it on or off, where that takes another way. */
  turn?(entry: Entry): Promise<Outcome>
  remove(entry: Entry): Promise<Outcome>
  /** The device was reset, and knows none any more. */
  lose?(): Promise<void>
}
