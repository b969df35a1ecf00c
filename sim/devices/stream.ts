import { type Clock, every } from '../clock'

const SECOND = 1000
/** In a long jump: as seldom as the app bears before it takes a monitor for silent. A night would last too long otherwise. */
const SELDOM = 15_000

/** Calls `tell` every second, as long as there is at least one listener. */
export class Stream<Listener> {
  private readonly wanted = new Set<Listener>()
  private stop = () => {}
  /** When it started. */
  since = 0

  constructor(
    private readonly clock: Clock,
    private readonly tell: () => void,
  ) {}

  start(listener: Listener) {
    if (!this.wanted.size) {
      this.since = this.clock.now()
      this.stop = every(this.clock, () => (this.clock.isLeaping?.() ? SELDOM : SECOND), this.tell)
    }
    this.wanted.add(listener)
  }

  end(listener: Listener) {
    if (this.wanted.delete(listener) && !this.wanted.size) this.stop()
  }

  endAll() {
    this.wanted.clear()
    this.stop()
  }

  running = () => this.wanted.size > 0
}
