import { shallowRef } from 'vue'
import { isAccepted, type Outcome } from './outcome'

/** A setting of a device that is loaded when its page opens. */
export interface Setting<T> {
  /** Reactive: the value that was loaded or saved last; `undefined` while it is unknown. */
  readonly current: T | undefined
  /** Loads the value again. Returns `undefined` if that fails: then `current` stays as it was. */
  load(): Promise<T | undefined>
  save(value: T): Promise<Outcome>
}

export function setting<T>(ask: () => Promise<T | undefined>, store: (value: T) => Promise<Outcome>): Setting<T> {
  const held = shallowRef<T>()
  /** The number of saves that have begun or ended. An answer to an earlier request doesn't have their changes. */
  let saves = 0
  return {
    get current() {
      return held.value
    },
    async load() {
      const before = saves
      const reported = await ask()
      if (reported === undefined) return undefined
      if (saves === before) held.value = reported
      return held.value ?? reported
    },
    async save(value) {
      saves++
      const outcome = await store(value)
      saves++
      if (isAccepted(outcome)) held.value = value
      return outcome
    },
  }
}
