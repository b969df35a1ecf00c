import type { Outcome } from './outcome'

/** The Bluetooth speaker of a device. */
export interface Speaker {
  /** Reactive. */
  readonly state: { on: boolean; asksPin: boolean }
  /** After a change of `asksPin` the device restarts. */
  set(change: Partial<Speaker['state']>): Promise<Outcome>
}
