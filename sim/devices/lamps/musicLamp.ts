import type { Identity, Model } from '../../models'
import { newSceneLamp, SceneLamp, type SceneLampState } from './sceneLamp'

/** Each wave of a hand switches to the next colour. */
const COLOURS = [
  { r: 255, g: 100, b: 0, w: 0 },
  { r: 0, g: 255, b: 0, w: 0 },
  { r: 0, g: 0, b: 255, w: 0 },
]

interface MusicLampState extends SceneLampState {
  /** What the two gestures do: the lamp's own codes. */
  wave: number
  hover: number
}

export const newMusicLamp = (identity: Identity, model: Model): MusicLampState => ({
  ...newSceneLamp(identity, model),
  colour: { r: 255, g: 100, b: 0, w: 255 },
  wave: 0,
  hover: 1,
})

/** A lamp that reacts to gestures above it. */
export class MusicLamp extends SceneLamp<MusicLampState> {
  /** The user waves a hand above it. */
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

  /** The user holds a hand above it. */
  hover() {
    if (this.state.hover === 1) this.state.plays = !this.state.plays
    this.changed()
  }
}
