/** Milliseconds. */
const REST = 1000

export const pause = (milliseconds: number) => new Promise<void>((resolve) => setTimeout(resolve, milliseconds))

/** Whoever taps again within a second means only the last tap, which then waits for `delay` milliseconds. */
export class Pace {
  private last = Number.NEGATIVE_INFINITY
  private newest = 0

  constructor(private readonly delay: number) {}

  /** Whether it is still wanted when its time has come. */
  async turn(): Promise<boolean> {
    const own = ++this.newest
    if (Date.now() - this.last < REST) await pause(this.delay)
    if (own !== this.newest) return false
    this.begin()
    return true
  }

  begin() {
    this.last = Date.now()
  }

  /** Something else has taken the place of what still waits. */
  drop() {
    this.newest++
  }
}
