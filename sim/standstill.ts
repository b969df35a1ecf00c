type Timer = unknown

/**
 * For the timers of a page, which stand still for some time, as in a locked phone. Those that end meanwhile run
 * afterwards, in their order.
 */
export function standstill(soon: (work: () => void) => unknown) {
  const late = new Map<Timer, () => void>()
  let isHeld = false
  return {
    /** Call this when a timer has ended. */
    run: (timer: Timer, call: () => void) => void (isHeld ? late.set(timer, call) : call()),
    /** Call this when the page cancels a timer. */
    cancel: (timer: Timer) => late.delete(timer),
    hold(on: boolean) {
      isHeld = on
      if (on) return
      for (const [timer, call] of late) soon(() => late.delete(timer) && call())
    },
    get late() {
      return [...late.keys()]
    },
  }
}
