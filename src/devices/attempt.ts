import { reactive } from 'vue'

export interface AttemptShown {
  outcome?: 'succeeded' | 'failed'
  /** Why it failed. */
  reason?: string
  percent: number
  /** `underWay`: the device is being given what it needs. `restarting`: nobody can talk to it. */
  stage: 'preparing' | 'underWay' | 'restarting'
  /** It comes to its end whether its screen is there or not. */
  needsNobody: boolean
}

/**
 * One try at something that takes minutes and may fail on the way: a firmware, a device on its way into the home's
 * network, nights on their way to the server. With it end its timers and its subscriptions, and who still waits for an
 * answer within it never goes on: nothing of a try that failed can touch the next one.
 */
export class Attempt {
  readonly shown: AttemptShown = reactive({ percent: 0, stage: 'preparing', needsNobody: false })
  private readonly undos: (() => unknown)[] = []
  private ended = false
  private deadline: ReturnType<typeof setTimeout> | undefined
  private climb: ReturnType<typeof setInterval> | undefined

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

  /** Fails, and holds up whoever asked: nobody goes on from here. */
  giveUp(reason: string): Promise<never> {
    this.fail(reason)
    return new Promise(() => {})
  }

  end() {
    this.ended = true
    clearTimeout(this.deadline)
    this.stopClimb()
    for (const undo of this.undos.splice(0)) undo()
  }

  /** At once when it is over already. */
  onEnd(undo: () => unknown) {
    if (this.ended) undo()
    else this.undos.push(undo)
  }

  async until<T>(question: Promise<T>): Promise<T> {
    const answer = await question
    return this.ended ? new Promise<never>(() => {}) : answer
  }

  wait(milliseconds: number): Promise<void> {
    return new Promise((resolve) => {
      const timer = setTimeout(resolve, milliseconds)
      this.onEnd(() => clearTimeout(timer))
    })
  }

  /** Fails after this time, unless it gets a new limit before. */
  limit(milliseconds: number, reason = 'nothing was heard any more') {
    clearTimeout(this.deadline)
    if (this.ended) return
    this.deadline = setTimeout(() => this.fail(reason), milliseconds)
  }

  /** What comes now takes its time, and can't fail any more. */
  lift() {
    clearTimeout(this.deadline)
  }

  /** Raises the percent by one at each step, for times in which nobody tells how far it is. */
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
