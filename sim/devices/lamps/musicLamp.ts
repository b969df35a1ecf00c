import type { LampColour } from '../../../src/platform/kit/lampColour'
import type { MusicLampApi } from '../../../src/platform/kit/musicLampApi'
import { LAMP_LIGHT, NEW_WORK_MODE, type SceneLampMode } from '../../../src/platform/kit/sceneLampApi'
import type { Identity, Model } from '../../models'
import { Lamp, type LampState, newLamp } from './lamp'

/** A wave brings the next one. */
const COLOURS = [
  { r: 255, g: 100, b: 0, w: 0 },
  { r: 0, g: 255, b: 0, w: 0 },
  { r: 0, g: 0, b: 255, w: 0 },
]

export interface MusicLampState extends LampState {
  userId: number
  /** How it shines for whoever wants to fall asleep. */
  evening: { brightness: number; colour: LampColour }
  /** White, a colour, or light that flows by itself. */
  lightMode: number
  /** The numbers of the tracks that it can play. */
  album: number[]
  playMode: number
  /** What hands above it do, by the lamp's own numbers. */
  wave: number
  hover: number
  previews: boolean
}

export const newMusicLamp = (identity: Identity, model: Model): MusicLampState => ({
  ...newLamp(identity, model),
  colour: { r: 255, g: 100, b: 0, w: 255 },
  userId: 0,
  evening: { brightness: 30, colour: { r: 255, g: 35, b: 0, w: 0 } },
  lightMode: 0,
  album: [],
  playMode: 0,
  wave: 0,
  hover: 1,
  previews: false,
})

/** A lamp that plays music and sees hands above it. Alarms, night light and gestures come to it from a phone nearby. */
export class MusicLamp extends Lamp<MusicLampState, MusicLampApi> {
  get mode(): SceneLampMode {
    const { shines, brightness, colour, plays, track, volume, playMode } = this.state
    const { off, light, sleepAid } = LAMP_LIGHT
    return {
      lightStatus: shines === 'off' ? off : shines === 'sleepAid' ? sleepAid : light,
      sleepAssistStatus: Number(this.helpsSleep),
      musicStatus: Number(plays),
      musicId: track,
      volume,
      lightBrightness: brightness,
      ...colour,
      playMode,
    }
  }

  protected override snapshot() {
    const message = { deviceType: this.deviceType, msgType: NEW_WORK_MODE, ...this.mode }
    return () => this.tell('registerPostMsgHanlder', message)
  }

  override darken() {
    super.darken()
    this.state.previews = false
  }

  /** A hand passes over it. */
  wave() {
    const { wave, colour, album, track } = this.state
    const following = <T>(list: T[], place: number) => list[(place + 1) % list.length]
    if (wave === 0) {
      const place = COLOURS.findIndex(({ r, g, b }) => r === colour.r && g === colour.g && b === colour.b)
      this.shine(this.helpsSleep ? 'sleepAid' : 'light', { colour: following(COLOURS, place) })
    }
    if (wave === 2 && album.length) this.state.track = following(album, album.indexOf(track))
    this.changed()
  }

  /** A hand stays above it. */
  hover() {
    if (this.state.hover === 1) this.state.plays = !this.state.plays
    this.changed()
  }
}
