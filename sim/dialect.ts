import { type Memory, remember } from './memory'
import type { Thing } from './things'

/**
 * The exact form of some answers of the real phone, device kit and server is not known. The world plays two forms, and
 * the app has to understand both.
 */
export interface Dialect {
  /**
   * Off: every answer has all its fields, and yes and no are `true` and `false`. On: yes and no are codes, bytes come
   * as a buffer, lists come at the end, and fields that the real side doesn't promise are missing.
   */
  terse: boolean
}

export const dialectOf = (memory: Memory) => remember<Dialect>(memory, 'dialect', () => ({ terse: false }))

export const dialectCard = (dialect: Dialect): Thing => ({
  name: 'Device kit and server',
  state: () => (dialect.terse ? 'answer only what they must' : 'answer with all fields'),
  controls: [
    {
      kind: 'switch',
      name: 'Terse answers (restart the app)',
      value: () => dialect.terse,
      set(on) {
        dialect.terse = on
      },
    },
  ],
})
