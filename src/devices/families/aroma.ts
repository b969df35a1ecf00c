import type { Outcome } from './outcome'

export type AromaRate = 'slow' | 'moderate' | 'fast'

/** A scent for the bedroom. */
export interface Aroma {
  /** Reactive: what the device does, or what it last did. */
  readonly now: { on: boolean; rate: AromaRate }
  /** Whoever chooses a rate wants to smell it. */
  set(change: Partial<Aroma['now']>): Promise<Outcome>
}

/** A time at which it comes by itself, every day. */
export interface AromaTimer {
  /** The family's own record, once there is one. */
  record?: object
  on: boolean
  hour: number
  minute: number
  /** How long it goes on. */
  minutes: number
}

export interface AromaTimers {
  /** Nothing when they can't be told. */
  load(): Promise<AromaTimer[] | undefined>
  /** Keeps its number in the record: saved once more it is the same timer. */
  save(timer: AromaTimer): Promise<Outcome>
  remove(timer: AromaTimer): Promise<Outcome>
  /** The device was reset, and knows none any more. */
  lose?(): Promise<void>
}
