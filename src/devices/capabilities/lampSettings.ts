import type { LampColour } from '../../platform/kit/lampColour'
import type { Outcome } from './outcome'
import type { Setting } from './setting'

interface TimeOfDay {
  hour: number
  minute: number
}

/** Every day; an end before the start is on the next one. */
export interface Hours {
  on: boolean
  start: TimeOfDay
  end: TimeOfDay
}

/** Within its hours the lamp comes on like this, so that nobody is blinded. */
export interface NightLight extends Hours {
  /** The family's own record, where the server has one. */
  record?: object
  brightness: number
  colour: LampColour
}

export interface NightLightSetting extends Setting<NightLight> {
  /** Its user chooses the colour. */
  coloured: boolean
  /** Shows it on the lamp; without one that ends. */
  preview(light?: NightLight): Promise<Outcome>
}

/** What the key on top does. */
export interface KeySetting extends Setting<number[]> {
  /** Keys of the catalogue; the setting holds the places of those that are chosen. */
  choices: string[]
  several?: true
  /** Shorter ones, for a list of those that are chosen. */
  names?: string[]
}
