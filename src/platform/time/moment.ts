import { isWithin } from './clock'
import { MS_PER_MINUTE, MS_PER_SECOND } from './units'

/** Milliseconds that a tap is wanted. */
const PATIENCE = 30 * MS_PER_SECOND

/** The same if the app first has to search, download or ask. All that together may take five minutes. */
export const LONG_WAY = 6 * MS_PER_MINUTE

/** Whether the moment of a tap still lasts. */
export type Moment = () => boolean

/**
 * A tap is meant for this moment. Call this at the tap: the returned function says whether the moment still lasts. It
 * asks the clock, since the timers of a locked phone stand still, perhaps for hours.
 */
export function beginMoment(patience = PATIENCE): Moment {
  const begin = Date.now()
  return () => isWithin(patience, begin)
}
