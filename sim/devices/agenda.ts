import type { Clock } from '../clock'

/** A planned event of a device. */
export interface Due<What> {
  at: number
  what: What
  /** The side of the bed, for events that concern one side. */
  side: number
}

/**
 * The planned events of a device, as plain data. After a restart of the world `catchUp` runs the events that were
 * missed, each with `now` at the time for which it was planned.
 */
export class Agenda<What extends string> {
  private timer: unknown
  private moment: number | undefined

  constructor(
    private readonly clock: Clock,
    private readonly list: Due<What>[],
    private readonly happen: (what: What, side: number) => void,
  ) {}

  now = () => this.moment ?? this.clock.now()

  /** Each event is planned at most once for a side: a new plan replaces the earlier one. */
  plan(what: What, at: number, side = 0) {
    this.remove(what, side)
    const later = this.list.findIndex((due) => due.at > at)
    this.list.splice(later < 0 ? this.list.length : later, 0, { at, what, side })
    this.startTimer()
  }

  after(milliseconds: number, what: What, side = 0) {
    this.plan(what, this.now() + milliseconds, side)
  }

  cancel(what: What, side = 0) {
    this.remove(what, side)
    this.startTimer()
  }

  planned = (what: What, side = 0) => this.list.some((due) => due.what === what && due.side === side)

  /** Runs all events that are due. */
  catchUp() {
    while (this.list.length && this.list[0].at <= this.clock.now()) {
      const { at, what, side } = this.list.shift() as Due<What>
      this.moment = at
      this.happen(what, side)
    }
    this.moment = undefined
    this.startTimer()
  }

  private remove(what: What, side: number) {
    const place = this.list.findIndex((due) => due.what === what && due.side === side)
    if (place >= 0) this.list.splice(place, 1)
  }

  private startTimer() {
    // `catchUp` starts the timer itself when it has finished.
    if (this.moment !== undefined) return
    this.clock.clearTimeout(this.timer)
    const [first] = this.list
    if (first) this.timer = this.clock.setTimeout(() => this.catchUp(), Math.max(0, first.at - this.clock.now()))
  }
}
