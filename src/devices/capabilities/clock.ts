import type { Outcome } from './outcome'

/** The clock that a device shows. */
export interface DeviceClock {
  /** The clock has no network. It gets the phone's time at each connection. */
  fromPhone?: true
  /** Reactive; `undefined` until the device has answered. */
  readonly state?: { shows24: boolean; followsNetwork: boolean }
  set(change: Partial<NonNullable<DeviceClock['state']>>): Promise<Outcome>
  /** In epoch seconds. Not every clock can be set by hand. */
  setTime?(seconds: number): Promise<Outcome>
}
