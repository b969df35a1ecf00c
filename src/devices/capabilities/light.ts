import type { LampColour } from '../../platform/kit/lampColour'
import type { Outcome } from './outcome'

/** Ways to choose a light: ten colours, white, a colour of one's own, and light that flows by itself. */
export type Palette = 'presets' | 'white' | 'colour' | 'flow'

export interface Shine {
  lit: boolean
  palette: Palette
  /** The place among the ten colours. It is remembered beside the own colour. */
  preset: number
  colour: LampColour
  /** Percent, at least 1. */
  brightness: number
}

export interface Light {
  palettes: Palette[]
  /** The colour that shines switches the light off when it is chosen again. */
  presetsToggle?: true
  /** Whoever looks for it again with a tap wants light. */
  shinesOnceFound?: true
  /** Reactive: what the lamp does, or what it last did. */
  readonly state: Shine
  /** Switched on without a word it shines as it last did. */
  set(change: Partial<Shine>): Promise<Outcome>
}
