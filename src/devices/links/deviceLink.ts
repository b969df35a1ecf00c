/** `cutOff`: the phone itself has no network, so that nothing is known of the device. */
export type LinkState = 'connected' | 'connecting' | 'offline' | 'cutOff' | 'bluetoothOff'

/** How a device is reached. Screens don't know whether that is over the device server or over Bluetooth. */
export interface DeviceLink {
  /** Reactive. */
  readonly state: LinkState
  /**
   * Answers whether the device is connected now. Over the device server a lost connection comes back by itself; over Bluetooth
   * only when the phone's Bluetooth is switched on again.
   */
  connect(): Promise<boolean>
  /** For good: the device belongs to this user no more, or the user has gone. */
  end(): void
}
