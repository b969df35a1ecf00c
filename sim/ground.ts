import type { Clock } from './clock'
import type { Dialect } from './dialect'
import type { Faults } from './faults'
import type { Memory } from './memory'
import type { Letter, Thing } from './things'

/** What the server, the devices, the phone and its device kit all stand on. */
export interface Ground {
  clock: Clock
  memory: Memory
  faults: Faults
  /** In which form answers come where the real side's isn't known. */
  dialect: Dialect
  /** What the page asked for and nobody here knows. A test with such an error fails. */
  errors: string[]
  /** The devices in the person's room, each with what a hand can do to it. */
  things: Thing[]
  /** E-mails and text messages, oldest first. */
  letters: Letter[]
}
