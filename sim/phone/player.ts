import type { Notices, PlayList } from '../../src/platform/bridge/topics'
import type { Clock } from '../clock'
import { FAILED, Refused } from '../faults'
import type { Thing } from '../things'

const PLAYING = 0
const PAUSED = 1
const STOPPED = 2
const LOOP = 0
/** The length of every track, in milliseconds. */
const TRACK_LENGTH = 180_000

/** The phone as the player needs it. */
interface Speaker {
  world: { clock: Clock }
  memory: { files: { 1: string[] } }
  switches: { volume: number }
  change(change: { volume: number }): void
  notify(notice: 'audioPlay/changed', data: Notices['audioPlay/changed']): void
}

/** The phone's music player. It goes on when the app changes the screen, and plays only stored files. */
export class Player {
  list: PlayList | undefined
  id = 0
  state = STOPPED
  /** How much of the track was played before `since`, in milliseconds. */
  private heard = 0
  /** When the current state began. */
  private since = 0
  private trackEnd: unknown
  private sleepTimer: unknown

  constructor(private readonly phone: Speaker) {}

  /** A paused track continues at its position. */
  play(list: PlayList) {
    const { memory, switches } = this.phone
    if (!memory.files[1].includes(`/music/${list.currentID}`)) throw new Refused(FAILED)
    this.list = list
    if (list.volume !== switches.volume) this.phone.change({ volume: list.volume })
    if (this.state === PAUSED && list.currentID === this.id) this.enter(PLAYING)
    else this.start(list.currentID)
  }

  pause() {
    if (this.state !== PLAYING) return
    this.heard = this.position()
    this.enter(PAUSED)
  }

  /** The button on a headset works without the app. */
  pressHeadset() {
    if (this.state === PAUSED) this.enter(PLAYING)
    else this.pause()
  }

  /**
   * Plays the next or the previous track. After the last one comes the first. A list without loop stops there by
   * itself.
   */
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

  info() {
    const { id, state, list } = this
    const seconds = { currentTime: Math.floor(this.position() / 1000), duration: TRACK_LENGTH / 1000 }
    return { id, state, ...seconds, audioListID: list?.audioListID ?? 0, volume: this.phone.switches.volume }
  }

  private position() {
    return this.state === PLAYING ? this.heard + this.phone.world.clock.now() - this.since : this.heard
  }

  private start(id: number) {
    this.id = id
    this.heard = 0
    this.enter(PLAYING)
  }

  private enter(state: number) {
    const { clock } = this.phone.world
    this.state = state
    this.since = clock.now()
    clock.clearTimeout(this.trackEnd)
    if (state === PLAYING) this.trackEnd = clock.setTimeout(() => this.step(1, true), TRACK_LENGTH - this.heard)
    this.phone.notify('audioPlay/changed', { id: this.id, state })
  }
}

/** The simulated music makes no sound, so the panel beside the phone shows what is playing. */
export const playerCard = (player: Player): Thing => ({
  name: 'Music',
  state: () => (player.state === PLAYING ? `plays track ${player.id}` : 'silent'),
  controls: [{ kind: 'button', name: 'Press the headset', press: () => player.pressHeadset() }],
})
