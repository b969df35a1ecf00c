import { shallowRef } from 'vue'
import type { Outcome } from './outcome'

/** A setting of a device that is loaded when its page opens. */
export interface Setting<T> {
  /** Reactive: the value that was loaded or saved last. */
  readonly current?: T
  /** Loads the value again. If that fails, the old one stays. */
  load(): Promise<T | undefined>
  save(value: T): Promise<Outcome>
}

export function setting<T>(ask: () => Promise<T | undefined>, store: (value: T) => Promise<Outcome>): Setting<T> {
  const held = shallowRef<T>()
  return {
    get current() {
      return held.value
    },
    async load() {
      held.value = (await ask()) ?? held.value
      return held.value
    },
    async save(value) {
      const outcome = await store(value)
      if (outcome === 'done' || outcome === 'stored') held.value = value
      return outcome
    },
  }
}
