import { reactive } from 'vue'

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

/**
 * One attempt at something that takes minutes and may fail: updating a firmware, connecting a device to the Wi-Fi,
 * uploading nights. Its end stops its timers and subscriptions, and promises that it still waits for never settle. So a
 * failed attempt can't affect the next one.
 */
export class Attempt {
  readonly shown: AttemptShown = reactive({ percent: 0, stage: 'preparing', inBackground: false })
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

  /** Fails. The returned promise never settles, so the caller stops here. */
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

  /** Calls `undo` when the attempt ends, or at once if it has ended already. */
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
  limit(milliseconds: number, reason = 'no answer in time') {
    clearTimeout(this.deadline)
    if (this.ended) return
    this.deadline = setTimeout(() => this.fail(reason), milliseconds)
  }

  /** From now on the attempt may take as long as it needs. */
  removeLimit() {
    clearTimeout(this.deadline)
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
