import { reactive } from 'vue'
import type { BoundDevice } from '../../devices/kinds/boundDevice'

export type Phase = 'preparing' | 'rebooting' | 'succeeded' | 'failed'

/** How a new firmware gets to a device. */
export interface UpgradeRoad {
  /** What the user reads while it is on its way, and when it didn't arrive: keys of the catalogue. */
  texts: { preparing: string[]; failed: string }
  /** Leads the upgrade to its end. */
  bring(upgrade: Upgrade, device: BoundDevice, version: string): Promise<void>
}

/**
 * One try to bring a new firmware to a device. With it end its timers and its subscriptions, and who still waits for an
 * answer within it never goes on: nothing of a try that failed can touch the next one.
 */
export class Upgrade {
  readonly shown = reactive({ phase: 'preparing' as Phase, percent: 0 })
  private readonly undos: (() => unknown)[] = []
  private ended = false
  private deadline: ReturnType<typeof setTimeout> | undefined
  private climb: ReturnType<typeof setInterval> | undefined

  get running() {
    return this.shown.phase === 'preparing' || this.shown.phase === 'rebooting'
  }

  succeed() {
    Object.assign(this.shown, { phase: 'succeeded', percent: 100 })
    this.end()
  }

  fail(reason: string) {
    console.warn('upgrade', 'failed:', reason)
    this.shown.phase = 'failed'
    this.end()
  }

  end() {
    this.ended = true
    clearTimeout(this.deadline)
    this.stopClimb()
    for (const undo of this.undos.splice(0)) undo()
  }

  onEnd(undo: () => unknown) {
    this.undos.push(undo)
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
  limit(milliseconds: number) {
    clearTimeout(this.deadline)
    this.deadline = setTimeout(() => this.fail('nothing was heard any more'), milliseconds)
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
