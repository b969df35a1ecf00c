import type { Outcome } from './outcome'

/** The clock that a device shows. */
export interface DeviceClock {
  /** Reactive; nothing until the device has told. */
  readonly now?: { shows24: boolean; followsNetwork: boolean }
  set(change: Partial<NonNullable<DeviceClock['now']>>): Promise<Outcome>
  /** In epoch seconds. */
  setTime(seconds: number): Promise<Outcome>
}
