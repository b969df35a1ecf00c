/** Milliseconds. */
const REST = 1000

export const pause = (milliseconds: number) => new Promise<void>((resolve) => setTimeout(resolve, milliseconds))

/** Of taps that follow each other within a second only the last one counts, after `delay` milliseconds. */
export class Pace {
  private last = Number.NEGATIVE_INFINITY
  private newest = 0

  constructor(private readonly delay: number) {}

  /** At once, or when its time has come. Answers 'dropped' when it isn't wanted by then. */
  async turn<Answer>(act: () => Promise<Answer>): Promise<Answer | 'dropped'> {
    const own = ++this.newest
    if (Date.now() - this.last < REST) await pause(this.delay)
    if (own !== this.newest) return 'dropped'
    this.begin()
    return act()
  }

  begin() {
    this.last = Date.now()
  }

  /** Something else has taken the place of what still waits. */
  drop() {
    this.newest++
  }
}
