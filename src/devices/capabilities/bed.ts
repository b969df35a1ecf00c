import type { Outcome } from './outcome'

export type Position = 'read' | 'sleepAid' | 'illness' | 'sitUp' | 'stretch' | 'flat'
export type BedPart = 'back' | 'legs'
export type Way = 'up' | 'down'

export interface BedShape {
  /** Angles in tenths of a degree. */
  back: number
  legs: number
}

/** Tenths of a degree. */
export const highest: BedShape = { back: 550, legs: 400 }

/** A bed that moves with somebody in it. Whatever happens, it comes to rest. */
export interface Bed {
  /** Reactive; nothing until it has told. */
  readonly state?: BedShape & { moving: boolean }
  /** Against children: it obeys nothing but a stop. */
  readonly isLocked: boolean
  go(position: Position): Promise<Outcome>
  step(part: BedPart, way: Way): Promise<Outcome>
  /** Moves until the answer is called: by the finger, or by the end of the page. That tells what has become of it. */
  hold(part: BedPart, way: Way): () => Promise<Outcome>
  /** At once. What still waits is never sent. */
  stop(): Promise<Outcome>
  /** Its user has turned to something else: what still waits is never sent, but for a stop to a bed that moves. */
  leave(): void
  /** Asks whether it answers snoring by itself. */
  askSnoring(): Promise<Outcome>
}
