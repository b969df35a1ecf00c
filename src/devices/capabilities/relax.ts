import type { Outcome } from './outcome'

export interface Breath {
  on: boolean
  /** The index of the exercise: of its colour, or of its course. */
  exercise: number
  volume: number
}

/** Light that grows and fades slowly, as a guide for breathing exercises. */
export interface Relax {
  /** Exercises with a spoken guide. Lamps without them offer colours. */
  courses?: { loudest: number; list(): Promise<string[] | undefined> }
  /** Reactive: the current state, or the last known one. */
  readonly state: Breath
  set(change: Partial<Breath>): Promise<Outcome>
}
