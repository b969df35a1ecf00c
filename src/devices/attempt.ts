import { reactive } from 'vue'
import { passOn } from '../platform/passOn'
import { beginMoment, LONG_WAY } from '../platform/time/moment'

export interface AttemptShown {
  outcome?: 'succeeded' | 'failed'
  /** Why it failed. */
  reason?: string
  percent: number
  /** `underWay`: the device receives its data. `restarting`: the device is out of reach. */
  stage: 'preparing' | 'underWay' | 'restarting'
  /** The attempt goes on after its screen has been closed. */
  inBackground: boolean
}

/** A timer of a running page isn't later than that, in milliseconds. */
const LATE = 2000

/**
 * Calls `act` after this time, unless the returned function is called before. A phone call may stop the page's timers.
 * After it all of them are over at once, before the device could answer. So a timer that is late starts again.
 */
function after(milliseconds: number, act: () => void): () => void {
  let timer: ReturnType<typeof setTimeout>
  const begin = () => {
    const end = Date.now() + milliseconds
    timer = setTimeout(() => (Date.now() > end + LATE ? begin() : act()), milliseconds)
  }
  begin()
  return () => clearTimeout(timer)
}

/**
 * One attempt at something that takes minutes and may fail: updating a firmware, connecting a device to the Wi-Fi,
 * uploading nights. Its end stops its timers and subscriptions, and promises that it still waits for never settle. So a
 * failed attempt can't affect the next one.
 */
export class Attempt {
  readonly shown: AttemptShown = reactive({ percent: 0, stage: 'preparing', inBackground: false })
  private readonly undos: (() => unknown)[] = []
  private ended = false
  /** From now on the attempt may take as long as it needs. */
  removeLimit = () => {}
  private climb: ReturnType<typeof setInterval> | undefined

  constructor(
    /** The moment of its tap. By default that was just now. */
    private moment = beginMoment(LONG_WAY),
  ) {}

  /**
   * Whether it may still do what can't be undone. Each step sets a new limit, and renews the moment if that still
   * lasts. So a slow update goes on, but not one that stood still for hours in a locked phone.
   */
  readonly isInTime = () => this.moment()

  succeed() {
    Object.assign(this.shown, { outcome: 'succeeded', percent: 100 })
    this.end()
  }

  fail(reason: string) {
    if (this.ended) return
    console.warn('attempt', 'failed:', reason)
    Object.assign(this.shown, { outcome: 'failed', reason })
    this.end()
  }

  /** Fails. The returned promise never settles, so the caller stops here. */
  giveUp(reason: string): Promise<never> {
    this.fail(reason)
    return new Promise(() => {})
  }

  end() {
    this.ended = true
    this.removeLimit()
    this.stopClimb()
    for (const undo of this.undos.splice(0)) undo()
  }

  /** Calls `undo` when the attempt ends, or at once if it has ended already. */
  onEnd(undo: () => unknown) {
    if (this.ended) undo()
    else this.undos.push(undo)
  }

  /** Passes on an answer until the attempt ends. */
  until<T>(question: Promise<T>): Promise<T> {
    return passOn(question, () => !this.ended)
  }

  wait(milliseconds: number): Promise<void> {
    return new Promise((resolve) => {
      const timer = setTimeout(resolve, milliseconds)
      this.onEnd(() => clearTimeout(timer))
    })
  }

  /** Like `wait`, for the time in which something else should happen. After a phone call all of it begins again. */
  timeout(milliseconds: number): Promise<void> {
    return new Promise((resolve) => this.onEnd(after(milliseconds, resolve)))
  }

  /** Fails for this reason after this time, or does something else, unless it gets a new limit before. */
  limit(milliseconds: number, otherwise: string | (() => void) = 'no answer in time') {
    this.removeLimit()
    if (this.isInTime()) this.moment = beginMoment(LONG_WAY)
    const act = typeof otherwise === 'string' ? () => this.fail(otherwise) : otherwise
    if (!this.ended) this.removeLimit = after(milliseconds, act)
  }

  /** Raises the percentage by one at each step, while the real progress is unknown. */
  climbTo(percent: number, step: number): Promise<void> {
    this.stopClimb()
    return new Promise((resolve) => {
      this.climb = setInterval(() => {
        this.shown.percent += 1
        if (this.shown.percent < percent) return
        this.stopClimb()
        resolve()
      }, step)
    })
  }

  stopClimb() {
    clearInterval(this.climb)
  }
}
