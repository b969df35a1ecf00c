import type { Outcome } from './outcome'
import type { Time, Times } from './times'

export type AromaRate = 'slow' | 'moderate' | 'fast'

/** A scent for the bedroom. */
export interface Aroma {
  /** Reactive: the current state, or the last known one. */
  readonly state: { on: boolean; rate: AromaRate }
  /** A new rate also switches the scent on. */
  set(change: Partial<Aroma['state']>): Promise<Outcome>
}

/** A time at which the scent starts every day. */
export interface AromaTimer<Own extends object = object> extends Time<Own> {
  /** Minutes. */
  lasts: number
}

export interface AromaTimers<Own extends object = object> extends Times<AromaTimer<Own>> {
  /** A new timer with its default values. */
  newTimer(): AromaTimer<Own>
  /** The minutes that the user can choose. */
  choices: { lasts: number[] }
}
