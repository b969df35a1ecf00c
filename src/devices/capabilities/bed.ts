import type { Outcome } from './outcome'

export type Position = 'read' | 'sleepAid' | 'illness' | 'sitUp' | 'stretch' | 'flat'
export type BedPart = 'back' | 'legs'
export type Direction = 'up' | 'down'

export interface BedShape {
  /** Angles in tenths of a degree. */
  back: number
  legs: number
}

/** Tenths of a degree. */
export const highest: BedShape = { back: 550, legs: 400 }

/** A bed that moves while people lie in it. Whatever fails, it has to stop. */
export interface Bed {
  /** Reactive; `undefined` until the bed has answered. */
  readonly state?: BedShape & { moving: boolean }
  /** The child lock is on: the bed only accepts a stop. */
  readonly isLocked: boolean
  go(position: Position): Promise<Outcome>
  step(part: BedPart, direction: Direction): Promise<Outcome>
  /** Moves until the returned function is called, which stops the bed and returns the outcome. */
  hold(part: BedPart, direction: Direction): () => Promise<Outcome>
  /** Goes out at once, and removes all waiting commands. */
  stop(): Promise<Outcome>
  /** Call this when the page is left: removes waiting commands, except a stop for a bed that moves. */
  leave(): void
  /** Asks whether the bed moves by itself when the user snores. */
  askSnoring(): Promise<Outcome>
}
