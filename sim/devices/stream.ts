import { type Clock, every } from '../clock'
import { MS_PER_SECOND } from '../units'

/**
 * The pause during a long jump in time, which makes a simulated night faster. After a longer pause the app would take
 * the values for outdated.
 */
const JUMP_PAUSE = 15_000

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
      this.stop = every(this.clock, () => (this.clock.isLeaping?.() ? JUMP_PAUSE : MS_PER_SECOND), this.tell)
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
