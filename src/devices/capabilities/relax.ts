import type { Outcome } from './outcome'

export interface Breath {
  on: boolean
  /** The place of the colour or of the course. */
  way: number
  volume: number
}

/** Light that breathes, for somebody who breathes along. */
export interface Relax {
  /** Courses that the lamp leads with a voice, in the order of their places; without them it breathes in colours. */
  courses?: { loudest: number; list(): Promise<string[] | undefined> }
  /** Reactive: what it does, or what it last did. */
  readonly state: Breath
  set(change: Partial<Breath>): Promise<Outcome>
}
