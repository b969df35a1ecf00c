import type { Outcome } from './outcome'

/** The device plays what phones send it over Bluetooth. */
export interface Speaker {
  /** Reactive. */
  readonly state: { on: boolean; asksPin: boolean }
  /** With a new rule for the PIN it restarts. */
  set(change: Partial<Speaker['state']>): Promise<Outcome>
}
