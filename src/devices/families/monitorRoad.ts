/** What a monitor measures in one moment, whatever its kind. */
export interface Reading {
  /** The low three bits tell the state; 5 is out of bed. */
  status: number
  /** Per minute. 255: not found yet. */
  heartRate: number
  breathRate: number
  /** °C and percent, where the monitor feels the air of the bedroom; 0 while it doesn't know. */
  temperature?: number
  humidity?: number
}

/** `cutOff`: the phone itself has no network, so that nothing is known of the monitor. */
export type ConnectionState = 'connected' | 'connecting' | 'offline' | 'cutOff'

/**
 * The way to the monitor that the home page shows. Kinds are reached over the device server or over Bluetooth; the page
 * doesn't know which. A bed side is 0 left, 1 right.
 */
export interface MonitorRoad {
  /** Reactive. */
  readonly state: ConnectionState
  /** The path of the screen that brings it a new firmware. */
  readonly upgradeScreen: string
  /** Does nothing while the monitor is connected. Afterwards a lost connection comes back by itself. */
  connect(): Promise<unknown>
  /** Hears about once a second what the monitor measures on a side. Answers the undo. */
  followLive(side: number, hear: (reading: Reading) => void): () => void
  /** Since when a side is being recorded, in epoch seconds; 0 when it isn't, and when the monitor doesn't say. */
  recordingSince(side: number): Promise<number>
}
