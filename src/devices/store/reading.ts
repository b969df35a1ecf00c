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
  /** Until the next connection: the monitor tells it once. */
  lasts?: true
}
