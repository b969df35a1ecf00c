/** Milliseconds that a tap is wanted. */
const PATIENCE = 30_000

/**
 * A tap is meant for this moment. Call this at the tap: the returned function says whether the moment still lasts. It
 * asks the clock, since the timers of a locked phone stand still, perhaps for hours.
 */
export function beginMoment(): () => boolean {
  const end = Date.now() + PATIENCE
  return () => Date.now() < end
}
