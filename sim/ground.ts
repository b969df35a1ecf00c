import type { Clock } from './clock'
import type { Dialect } from './dialect'
import type { Faults } from './faults'
import type { Memory } from './memory'
import type { Letter, Thing } from './things'

/** What the server, the devices, the phone and its device kit share. */
export interface Ground {
  clock: Clock
  memory: Memory
  faults: Faults
  /** The form of answers where the real one isn't known. */
  dialect: Dialect
  /** Requests of the page that the simulator doesn't know. A test with such an error fails. */
  errors: string[]
  /** The cards in the panel: the devices in the room, and what else a person can change. */
  things: Thing[]
  /** E-mails and text messages, oldest first. */
  letters: Letter[]
}
