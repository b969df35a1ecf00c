import type { LampColour } from '../../platform/kit/lampColour'

const REDDEST = 120

/** The light of the sleep aid ranges from orange, 0, to red, 120. */
export const warmColour = (warmth: number): LampColour => ({ r: 255, g: REDDEST - warmth, b: 0, w: 0 })
export const warmthOf = ({ g }: LampColour) => Math.min(REDDEST, Math.max(0, REDDEST - g))
