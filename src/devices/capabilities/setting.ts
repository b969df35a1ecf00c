import { shallowRef } from 'vue'
import type { Outcome } from './outcome'

/** Something that is set on a device now and then. */
export interface Setting<T> {
  /** Reactive: as it was told or saved last; nothing until then. */
  readonly now?: T
  /** Asks anew. What can't be told stays as it was. */
  load(): Promise<T | undefined>
  save(value: T): Promise<Outcome>
}

export function setting<T>(ask: () => Promise<T | undefined>, store: (value: T) => Promise<Outcome>): Setting<T> {
  const now = shallowRef<T>()
  return {
    get now() {
      return now.value
    },
    async load() {
      now.value = (await ask()) ?? now.value
      return now.value
    },
    async save(value) {
      const outcome = await store(value)
      if (outcome === 'done' || outcome === 'stored') now.value = value
      return outcome
    },
  }
}
