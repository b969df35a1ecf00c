import type { Outcome } from './outcome'
import type { Time, Times } from './times'

export type AromaRate = 'slow' | 'moderate' | 'fast'

/** A scent for the bedroom. */
export interface Aroma {
  /** Reactive: what the device does, or what it last did. */
  readonly state: { on: boolean; rate: AromaRate }
  /** Whoever chooses a rate wants to smell it. */
  set(change: Partial<Aroma['state']>): Promise<Outcome>
}

/** A time at which it comes by itself, every day. */
export interface AromaTimer<Own extends object = object> extends Time<Own> {
  /** How long it goes on. */
  minutes: number
}

export type AromaTimers<Own extends object = object> = Times<AromaTimer<Own>>
