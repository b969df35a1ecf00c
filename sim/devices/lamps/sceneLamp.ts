import type { LampColour } from '../../../src/platform/kit/lampColour'
import {
  LAMP_LIGHT,
  NEW_WORK_MODE,
  type SceneLampApi,
  type SceneLampMode,
} from '../../../src/platform/kit/sceneLampApi'
import { Refused } from '../../faults'
import type { Identity, Model } from '../../models'
import { Lamp, type LampState, newLamp } from './lamp'

const NO_TRACKS = -1

export interface SceneLampState extends LampState {
  userId: number
  /** The light and the scent of the sleep aid. */
  evening: { brightness: number; colour: LampColour; scent?: number }
  /** White, one colour, or changing colours. */
  lightMode: number
  /** The ids of the tracks that it can play. */
  album: number[]
  playMode: number
}

export const newSceneLamp = (identity: Identity, model: Model): SceneLampState => ({
  ...newLamp(identity, model),
  userId: 0,
  evening: { brightness: 30, colour: { r: 255, g: 35, b: 0, w: 0 } },
  lightMode: 0,
  album: [],
  playMode: 0,
})

/** A lamp with music that stores the scene for the evening. A phone sends it its alarms over Bluetooth. */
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
    const lit = this.withDetails(mode, shines !== 'off', 'lightBrightness', 'r', 'g', 'b', 'w')
    return this.withDetails(lit, plays, 'musicId', 'volume', 'playMode')
  }

  protected override snapshot() {
    const message = { deviceType: this.deviceType, msgType: NEW_WORK_MODE, content: this.mode }
    return () => this.tell('registerPostMsgHanlder', message)
  }

  /** Without tracks a terse lamp refuses to start its music, any other starts in silence. */
  needAlbum(musicSwitch: number) {
    if (musicSwitch && this.terse && !this.state.album.length) throw new Refused(NO_TRACKS)
  }

  /** Starts or ends the music of the sleep aid. */
  play(musicSwitch: number) {
    this.state.plays = musicSwitch === 1 && this.state.album.length > 0
  }
}
