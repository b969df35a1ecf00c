/** One reading of a monitor, in the same form for all kinds. */
export interface Reading {
  /** The lowest three bits are the state. 5: out of bed. */
  status: number
  /** Per minute. 255: not found yet. */
  heartRate: number
  breathRate: number
  /** °C and percent, from monitors that measure the bedroom's air. 0: not known yet. */
  temperature?: number
  humidity?: number
  /** Valid until the next connection, since the app asks for it only once. */
  lasts?: true
}
