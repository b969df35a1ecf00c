import type { Clock } from '../clock'

/** Something that will happen by itself. */
export interface Due<What> {
  at: number
  what: What
  /** The bed side, where it matters. */
  side: number
}

/**
 * What a device will do by itself, as plain data: after a restart of the world it goes on where it stood, and what
 * fell due meanwhile happens at once, each as if at its own time.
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

  /** Each thing is planned once a side; a later plan replaces the earlier one. */
  plan(what: What, at: number, side = 0) {
    this.remove(what, side)
    const later = this.list.findIndex((due) => due.at > at)
    this.list.splice(later < 0 ? this.list.length : later, 0, { at, what, side })
    this.wait()
  }

  after(milliseconds: number, what: What, side = 0) {
    this.plan(what, this.now() + milliseconds, side)
  }

  cancel(what: What, side = 0) {
    this.remove(what, side)
    this.wait()
  }

  planned = (what: What, side = 0) => this.list.some((due) => due.what === what && due.side === side)

  /** Does all that is due. */
  catchUp() {
    while (this.list.length && this.list[0].at <= this.clock.now()) {
      const { at, what, side } = this.list.shift() as Due<What>
      this.moment = at
      this.happen(what, side)
    }
    this.moment = undefined
    this.wait()
  }

  private remove(what: What, side: number) {
    const place = this.list.findIndex((due) => due.what === what && due.side === side)
    if (place >= 0) this.list.splice(place, 1)
  }

  private wait() {
    // While things happen, the one who makes them happen waits afterwards.
    if (this.moment !== undefined) return
    this.clock.clearTimeout(this.timer)
    const [first] = this.list
    if (first) this.timer = this.clock.setTimeout(() => this.catchUp(), Math.max(0, first.at - this.clock.now()))
  }
}
