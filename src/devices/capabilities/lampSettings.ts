import type { TextKey } from '../../i18n'
import type { LampColour } from '../../platform/kit/lampColour'
import type { TimeOfDay } from '../../platform/time/dateFormat'
import type { Outcome } from './outcome'
import type { Setting } from './setting'

/** Hours of every day. If `end` is before `start`, it means the next day. */
export interface Hours {
  on: boolean
  start: TimeOfDay
  end: TimeOfDay
}

/** In these hours the lamp comes on with a soft light. */
export interface NightLight extends Hours {
  /** The server's record, for families that store it there. */
  record?: object
  brightness: number
  colour: LampColour
}

export interface NightLightSetting extends Setting<NightLight> {
  /** The user can choose the colour. */
  coloured: boolean
  /** Shows the light on the lamp. Without an argument it ends the preview. */
  preview(light?: NightLight): Promise<Outcome>
}

/** What the key on top of the device does. */
export interface KeySetting extends Setting<number[]> {
  /** Keys of the texts. The setting's value has the indexes of the chosen ones. */
  choices: TextKey[]
  several?: true
  /** Keys of shorter texts, for the list of the chosen ones. */
  names?: TextKey[]
}
