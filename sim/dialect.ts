import { type Memory, remember } from './memory'
import type { Thing } from './things'

/**
 * Nobody can say in which form the real phone, device kit and server give some of their answers. The world plays two forms, and
 * the app has to understand both.
 */
export interface Dialect {
  /**
   * Off: every answer comes with all its fields, and yes and no are `true` and `false`. On: codes stand for yes and no, bytes
   * come as a buffer, lists come at the end, and fields that the real side doesn't promise are missing.
   */
  terse: boolean
}

export const dialectOf = (memory: Memory) => remember<Dialect>(memory, 'dialect', () => ({ terse: false }))

export const dialectInHand = (dialect: Dialect): Thing => ({
  name: 'Device kit and server',
  state: () => (dialect.terse ? 'answer only what they must' : 'answer with all fields'),
  controls: [
    {
      kind: 'switch',
      name: 'Terse answers (open the app anew)',
      value: () => dialect.terse,
      set(on) {
        dialect.terse = on
      },
    },
  ],
})
