/** `cutOff`: the phone has no network, so it can't know the state of the device. */
export type LinkState = 'connected' | 'connecting' | 'offline' | 'cutOff' | 'bluetoothOff'

/** The connection to a device, over the device server or over Bluetooth. Screens needn't know which. */
export interface DeviceLink {
  /** Reactive. */
  readonly state: LinkState
  /** The device server can't be reached. So `offline` says nothing about the device itself. */
  readonly lacksServer?: boolean
  /**
   * Returns whether the device is connected now. Over the device server a lost connection is restored automatically;
   * over Bluetooth only when the phone's Bluetooth is switched on again.
   */
  connect(): Promise<boolean>
  /** Disconnects for good: the device has left the account, or the user has logged out. */
  end(): void
}

/** Logs an exception during an attempt to connect. It counts as a failed one, so the result is false. */
export function noteError(error: unknown): false {
  console.error('link', error)
  return false
}
