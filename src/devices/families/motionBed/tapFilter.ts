import { beginMoment } from '../../../platform/time/moment'

/** Milliseconds. */
const REST = 1000

export const pause = (milliseconds: number) => new Promise<void>((resolve) => setTimeout(resolve, milliseconds))

/**
 * The first tap counts at once. Of those that follow within a second only the last one counts, after `delay`
 * milliseconds.
 */
export class TapFilter {
  private last = Number.NEGATIVE_INFINITY
  private newest = 0

  constructor(private readonly delay: number) {}

  /**
   * Runs `act` at once, or after the delay. Returns 'dropped' if a later tap has replaced it by then, or if it is too
   * late.
   */
  async run<Answer>(act: () => Promise<Answer>): Promise<Answer | 'dropped'> {
    const own = ++this.newest
    const isInTime = beginMoment()
    if (Date.now() - this.last < REST) await pause(this.delay)
    if (own !== this.newest || !isInTime()) return 'dropped'
    this.noteTap()
    return act()
  }

  noteTap() {
    this.last = Date.now()
  }

  /** Drops the tap that waits. */
  drop() {
    this.newest++
  }
}
