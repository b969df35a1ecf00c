import { createClock } from '@sinonjs/fake-timers'
import type { Clock } from '../clock'
import { standstill } from '../standstill'
import { MS_PER_DAY } from '../units'

/** How often the clock catches up with the real one, in real milliseconds. */
const STEP = 4
/** In the last minutes of a jump devices send values each second again, so that the app is up to date at its end. */
const LAST_MINUTES = 600_000

const { port1, port2 } = new MessageChannel()
const waiting: (() => void)[] = []
port1.onmessage = () => waiting.shift()?.()

/** Waits until promises, messages and drawing are done. A message is used since a timer would take 4 ms each time. */
const eventLoopTurn = () =>
  new Promise<void>((resolve) => {
    waiting.push(resolve)
    port2.postMessage(undefined)
  })

/** At least 1 ms, as in a browser. Otherwise a page that repeats a timer of 0 ms would stop the clock. */
const atLeast = (milliseconds: unknown) => Math.max(1, Number(milliseconds) || 0)

/** What replaces a page's own timers. */
type PageTimers = Pick<typeof globalThis, 'setTimeout' | 'clearTimeout' | 'setInterval' | 'clearInterval' | 'Date'>

/** Runs with the real time and can jump ahead. A jump fires all timers in between, in their order. */
export class FlowingClock implements Clock {
  private readonly clock
  private real = performance.now()
  private moving = Promise.resolve()
  /** The end of the current jump. */
  private arrival = 0
  /** Each stop increases it. Jumps that began with a lower number end then. */
  private stops = 0

  constructor(now: number) {
    this.clock = createClock(now)
    setInterval(() => this.follow(), STEP)
  }

  now = () => this.clock.now
  setTimeout = (work: () => void, milliseconds: number) => this.clock.setTimeout(work, milliseconds)
  clearTimeout = (timer: unknown) => this.clock.clearTimeout(timer as number)

  isLeaping = () => this.arrival - this.clock.now > LAST_MINUTES

  /** Stops a jump. The clock stays at the time that it has reached. */
  stop() {
    this.stops++
    this.arrival = 0
  }

  /** Jumps ahead, one day at a time, since a timer can't be longer than 24 days. */
  pass(milliseconds: number): Promise<void> {
    const { stops } = this
    const first = Math.min(milliseconds, MS_PER_DAY)
    this.moving = this.moving.then(() => this.advance(first, () => stops !== this.stops))
    return milliseconds > MS_PER_DAY ? this.pass(milliseconds - MS_PER_DAY) : this.moving
  }

  /**
   * Timers for one page, which stop with it. Their errors are reported to the page. Its requestAnimationFrame stays
   * real. `hold`: they stand still.
   */
  timersFor(page: Window): PageTimers & { stop(): void; hold(on: boolean): void } {
    const { clock } = this
    const running = new Set<number>()
    const held = standstill((work) => clock.setTimeout(work, 0))
    const guard = (work: unknown, given: unknown[]) => () => {
      try {
        if (typeof work === 'function') work.apply(page, given)
      } catch (error) {
        page.reportError(error)
      }
    }
    const clear = (timer?: number) => {
      running.delete(timer as number)
      held.cancel(timer)
      clock.clearTimeout(timer as number)
    }
    const timers = {
      setTimeout(work: unknown, milliseconds = 0, ...given: unknown[]) {
        const call = guard(work, given)
        const timer = clock.setTimeout(() => {
          running.delete(timer)
          held.run(timer, call)
        }, atLeast(milliseconds)) as number
        running.add(timer)
        return timer
      },
      setInterval(work: unknown, milliseconds = 0, ...given: unknown[]) {
        const call = guard(work, given)
        const timer = clock.setInterval(() => held.run(timer, call), atLeast(milliseconds)) as number
        running.add(timer)
        return timer
      },
      clearTimeout: clear,
      clearInterval: clear,
      Date: clock.Date,
      stop: () => [...running, ...(held.late as number[])].forEach(clear),
      hold: held.hold,
    }
    return timers as unknown as PageTimers & { stop(): void; hold(on: boolean): void }
  }

  private follow() {
    const real = performance.now()
    const passed = Math.floor(real - this.real)
    this.real += passed
    this.pass(passed)
  }

  private async advance(milliseconds: number, isStopped: () => boolean) {
    let arrived = isStopped()
    this.arrival = this.clock.now + milliseconds
    this.clock.setTimeout(() => {
      arrived = true
    }, milliseconds)
    while (!arrived && !isStopped()) {
      try {
        this.clock.next()
      } catch (error) {
        // The app may throw while it handles an answer or a push message. The world has to go on.
        reportError(error)
      }
      await eventLoopTurn()
    }
  }
}
