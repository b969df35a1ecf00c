import type { LampColour } from '../../platform/kit/lampColour'
import type { Outcome } from './outcome'

/** How the user chooses a light: ten presets, white, any colour, or colours that change by themselves. */
export type Palette = 'presets' | 'white' | 'colour' | 'flow'

export interface Shine {
  lit: boolean
  palette: Palette
  /** The index of the last preset. It is kept when another palette is used. */
  preset: number
  colour: LampColour
  /** Percent, at least 1. */
  brightness: number
}

export interface Light {
  palettes: Palette[]
  /** A tap on the current preset switches the light off. */
  presetsToggle?: true
  /** When a tap has reconnected the lamp, its light is switched on. */
  shinesOnceFound?: true
  /** Reactive: the current state, or the last known one. */
  readonly state: Shine
  /** `{ lit: true }` alone switches the last light on. */
  set(change: Partial<Shine>): Promise<Outcome>
}
