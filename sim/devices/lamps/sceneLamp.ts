import type { LampColour } from '../../../src/platform/kit/lampColour'
import {
  LAMP_LIGHT,
  NEW_WORK_MODE,
  type SceneLampApi,
  type SceneLampMode,
} from '../../../src/platform/kit/sceneLampApi'
import type { Identity, Model } from '../../models'
import { Lamp, type LampState, newLamp } from './lamp'

export interface SceneLampState extends LampState {
  userId: number
  /** How it shines for whoever wants to fall asleep. */
  evening: { brightness: number; colour: LampColour; scent?: number }
  /** White, a colour, or light that flows by itself. */
  lightMode: number
  /** The numbers of the tracks that it can play. */
  album: number[]
  playMode: number
  previews: boolean
}

export const newSceneLamp = (identity: Identity, model: Model): SceneLampState => ({
  ...newLamp(identity, model),
  userId: 0,
  evening: { brightness: 30, colour: { r: 255, g: 35, b: 0, w: 0 } },
  lightMode: 0,
  album: [],
  playMode: 0,
  previews: false,
})

/** A lamp that plays music, and keeps what it does in the evening. Its alarms come to it from a phone nearby. */
export class SceneLamp<State extends SceneLampState = SceneLampState> extends Lamp<State, SceneLampApi> {
  get mode(): SceneLampMode {
    const { shines, brightness, colour, plays, track, volume, playMode } = this.state
    const { off, light, sleepAid } = LAMP_LIGHT
    const mode = {
      lightStatus: shines === 'off' ? off : shines === 'sleepAid' ? sleepAid : light,
      sleepAssistStatus: Number(this.helpsSleep),
      musicStatus: Number(plays),
      musicId: track,
      volume,
      lightBrightness: brightness,
      ...colour,
      playMode,
    }
    const lit = this.told(mode, shines !== 'off', 'lightBrightness', 'r', 'g', 'b', 'w')
    return this.told(lit, plays, 'musicId', 'volume', 'playMode')
  }

  protected override snapshot() {
    const message = { deviceType: this.deviceType, msgType: NEW_WORK_MODE, content: this.mode }
    return () => this.tell('registerPostMsgHanlder', message)
  }

  override darken() {
    super.darken()
    this.state.previews = false
  }
}
