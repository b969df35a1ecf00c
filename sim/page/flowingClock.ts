import { createClock } from '@sinonjs/fake-timers'
import type { Clock } from '../clock'

/** How often the clock follows the real one, in real milliseconds. */
const STEP = 4
const DAY = 86_400_000

const { port1, port2 } = new MessageChannel()
const waiting: (() => void)[] = []
port1.onmessage = () => waiting.shift()?.()

/** Lets promises, messages and drawing have their turn; a timer would wait 4 ms each time. */
const turn = () =>
  new Promise<void>((resolve) => {
    waiting.push(resolve)
    port2.postMessage(undefined)
  })

/** As in a browser time goes on between two timers, or a page that waits 0 ms again and again would stop the clock. */
const atLeast = (milliseconds: unknown) => Math.max(1, Number(milliseconds) || 0)

/** What a page finds in place of its own timers. */
type PageTimers = Pick<typeof globalThis, 'setTimeout' | 'clearTimeout' | 'setInterval' | 'clearInterval' | 'Date'>

/** Flows with the real time and can jump ahead; every timer on the way fires in its order. */
export class FlowingClock implements Clock {
  private readonly clock
  private real = performance.now()
  private moving = Promise.resolve()

  constructor(now: number) {
    this.clock = createClock(now)
    setInterval(() => this.follow(), STEP)
  }

  now = () => this.clock.now
  setTimeout = (work: () => void, milliseconds: number) => this.clock.setTimeout(work, milliseconds)
  clearTimeout = (timer: unknown) => this.clock.clearTimeout(timer as number)

  /** Lets time pass at once, a day after the other: no timer reaches further than 24 days. */
  pass(milliseconds: number): Promise<void> {
    const first = Math.min(milliseconds, DAY)
    this.moving = this.moving.then(() => this.advance(first))
    return milliseconds > DAY ? this.pass(milliseconds - DAY) : this.moving
  }

  /**
   * Timers for one page, which end with it. What a timer throws belongs to the page, not to the clock.
   * The page's own drawing (requestAnimationFrame) stays real.
   */
  timersFor(page: Window): PageTimers & { stop(): void } {
    const { clock } = this
    const running = new Set<number>()
    const guard = (work: unknown, given: unknown[]) => () => {
      try {
        if (typeof work === 'function') work.apply(page, given)
      } catch (error) {
        page.reportError(error)
      }
    }
    const clear = (timer?: number) => {
      running.delete(timer as number)
      clock.clearTimeout(timer as number)
    }
    const timers = {
      setTimeout(work: unknown, milliseconds = 0, ...given: unknown[]) {
        const call = guard(work, given)
        const timer = clock.setTimeout(() => {
          running.delete(timer)
          call()
        }, atLeast(milliseconds)) as number
        running.add(timer)
        return timer
      },
      setInterval(work: unknown, milliseconds = 0, ...given: unknown[]) {
        const timer = clock.setInterval(guard(work, given), atLeast(milliseconds)) as number
        running.add(timer)
        return timer
      },
      clearTimeout: clear,
      clearInterval: clear,
      Date: clock.Date,
      stop: () => [...running].forEach(clear),
    }
    return timers as unknown as PageTimers & { stop(): void }
  }

  private follow() {
    const real = performance.now()
    const passed = Math.floor(real - this.real)
    this.real += passed
    this.pass(passed)
  }

  private async advance(milliseconds: number) {
    let arrived = false
    this.clock.setTimeout(() => {
      arrived = true
    }, milliseconds)
    while (!arrived) {
      try {
        this.clock.next()
      } catch (error) {
        // What the app does with an answer or a push may fail; the world goes on.
        reportError(error)
      }
      await turn()
    }
  }
}
