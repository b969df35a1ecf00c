import type { PlayList } from '../../src/platform/bridge/topics'
import type { Phone } from './phone'

const PLAYING = 0
const PAUSED = 1
const STOPPED = 2
const LOOP = 0
const TRACK_SECONDS = 180

/** The phone's music player. It outlives every screen and plays only files that the phone has. */
export class Player {
  list: PlayList | undefined
  id = 0
  state = STOPPED
  private trackEnd: unknown
  private sleepTimer: unknown

  constructor(private readonly phone: Phone) {}

  play(list: PlayList) {
    this.list = list
    this.start(list.currentID)
  }

  pause() {
    this.enter(PAUSED)
  }

  /** One track on or back; behind the last one comes the first, or silence where the list does not loop. */
  step(by: 1 | -1, byItself = false) {
    const tracks = this.list?.data ?? []
    const next = tracks.findIndex(({ id }) => id === this.id) + by
    if (byItself && next >= tracks.length && this.list?.mode !== LOOP) return this.enter(STOPPED)
    const track = tracks[(next + tracks.length) % tracks.length]
    if (track) this.start(track.id)
  }

  sleepAfter(seconds: number | undefined) {
    const { clock } = this.phone.world
    clock.clearTimeout(this.sleepTimer)
    if (seconds) this.sleepTimer = clock.setTimeout(() => this.pause(), seconds * 1000)
  }

  private start(id: number) {
    this.id = id
    this.enter(PLAYING)
  }

  private enter(state: number) {
    const { clock } = this.phone.world
    this.state = state
    clock.clearTimeout(this.trackEnd)
    if (state === PLAYING) this.trackEnd = clock.setTimeout(() => this.step(1, true), TRACK_SECONDS * 1000)
    this.phone.notify('audioPlay/changed', { id: this.id, state })
  }
}
