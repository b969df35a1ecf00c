import { shallowRef } from 'vue'
import type { Outcome } from './outcome'

/** Something that is set on a device now and then. */
export interface Setting<T> {
  /** Reactive: as it was told or saved last; nothing until then. */
  readonly current?: T
  /** Asks anew. What can't be told stays as it was. */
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
