import type { Outcome } from './outcome'

/** The clock that a device shows. */
export interface DeviceClock {
  /** It can't reach the network itself: what it follows is the phone's time, at each connection. */
  fromPhone?: true
  /** Reactive; nothing until the device has told. */
  readonly state?: { shows24: boolean; followsNetwork: boolean }
  set(change: Partial<NonNullable<DeviceClock['state']>>): Promise<Outcome>
  /** In epoch seconds. Not every clock can be set by hand. */
  setTime?(seconds: number): Promise<Outcome>
}
