import type {
  MusicPillowApi,
  OffPillowRecord,
  PillowAlarm,
  PillowMode,
  PillowMusic,
  SpeakerStop,
} from '../../../src/platform/kit/musicPillow'
import { Refused } from '../../faults'
import type { Identity, Model } from '../../models'
import { place } from '../../sleepers/sleeper'
import { Agenda, type Due } from '../agenda'
import type { Family } from '../commands'
import type { Home } from '../device'
import type { InHand } from '../hand'
import { type Alarm, nextRing } from '../lamps/alarm'
import { plain } from '../sent'
import { keeperInHand } from './hand'
import { Keeper, type KeeperState, newKeeper } from './keeper'
import { keepers } from './keeperCommands'

const MINUTE = 60_000
/** How long it wakes somebody who does nothing about it. */
const RINGS = 10 * MINUTE
/** Milliseconds that a track lasts. */
const TRACK = 180_000

const IMPOSSIBLE = -1
const SOUNDS = 12
const LOUDEST = 8
const SLOTS = 5
const PLAYS_PHONE = 2

/** What comes out of its speaker. */
type Sound = 'nothing' | 'music' | 'phone' | 'alarm' | 'preview'

type SpeakerEvent =
  'music ends' | 'track ends' | 'phone falls silent' | 'alarm rings' | 'alarm gives up' | 'snooze ends'

export interface MusicPillowState extends KeeperState {
  sound: Sound
  track: number
  volume: number
  /** How it helps to fall asleep, as it was told last. */
  music: PillowMusic
  speakerStop: SpeakerStop
  offPillow: OffPillowRecord
  /** As phones have written them, in the order of the slots. `since`: when that was, in epoch seconds. */
  records: (PillowAlarm & { since: number })[]
  /** The one that woke last, and how often it may still come again. */
  woke?: { record: PillowAlarm; snoozes: number }
  speakerDue: Due<SpeakerEvent>[]
}

/** How the maker sends it out. */
const usual: PillowMusic = {
  musicSwitch: 0,
  musicId: 0,
  volume: 4,
  loop: 1,
  smartSleepAid: 0,
  sleepAidStopDuration: 45,
  lightSwitch: 0,
  r: 0,
  g: 0,
  b: 0,
  w: 0,
  brightness: 0,
}

export function newMusicPillow(identity: Identity, model: Model, now: number): MusicPillowState {
  const musicId = model.sounds?.sleep ?? 0
  return {
    ...newKeeper(identity, model, now),
    sound: 'nothing',
    track: musicId,
    volume: 4,
    music: { ...usual, musicId },
    speakerStop: { operation: 0, duration: 0 },
    offPillow: { status: 0, operation: 0 },
    records: [],
    speakerDue: [],
  }
}

/** A pillow with a speaker: it records the night all the while. */
export class MusicPillow extends Keeper<MusicPillowState> {
  private readonly speaker: Agenda<SpeakerEvent>

  constructor(home: Home, state: MusicPillowState) {
    super(home, state)
    this.speaker = new Agenda(home.clock, state.speakerDue, (event) => this.does[event]())
  }

  override wake() {
    super.wake()
    this.speaker.catchUp()
  }

  override pullPlug() {
    this.silence()
    super.pullPlug()
  }

  get mode(): PillowMode {
    const { sound, track, volume, music } = this.state
    const plays = sound === 'music'
    return {
      sleepAidMusictStatus: Number(plays),
      sleepAidMusicId: plays ? track : music.musicId,
      sleepAidVolume: plays ? volume : music.volume,
      loop: music.loop,
      bleStatus: sound === 'phone' ? PLAYS_PHONE : 0,
    }
  }

  get alarms(): Alarm[] {
    return this.state.records.map(({ id, enable, hour, minute, repeat, volume, musicId, since }) => ({
      id,
      on: enable === 1,
      hour,
      minute,
      days: repeat,
      brightness: 0,
      volume,
      sound: musicId,
      since: 1000 * since,
    }))
  }

  private changed() {
    this.radio.tell('registDeviceWorkModeCallback', [this.mode])
  }

  private silence() {
    this.state.sound = 'nothing'
    for (const event of ['music ends', 'track ends', 'phone falls silent', 'alarm gives up', 'snooze ends'] as const) {
      this.speaker.cancel(event)
    }
  }

  private sounds(sound: Sound, track: number, volume: number) {
    Object.assign(this.state, { sound, track, volume })
    this.changed()
  }

  private play({ musicId, volume, sleepAidStopDuration }: PillowMusic) {
    this.silence()
    this.speaker.after(sleepAidStopDuration * MINUTE, 'music ends')
    this.speaker.after(TRACK, 'track ends')
    this.sounds('music', musicId, volume)
  }

  private fallSilent() {
    this.silence()
    this.changed()
  }

  /** The whole evening at once. What plays already isn't begun anew. */
  takeMusic(music: PillowMusic) {
    if (music.volume < 1 || music.volume > LOUDEST) throw new Refused(IMPOSSIBLE)
    const { sound, track } = this.state
    if (music.musicSwitch && sound === 'alarm') throw new Refused(IMPOSSIBLE)
    const isNew = sound !== 'music' || track !== music.musicId
    const lasts = this.state.music.sleepAidStopDuration
    this.state.music = music
    if (!music.musicSwitch) return sound === 'music' ? this.fallSilent() : this.changed()
    if (isNew) return this.play(music)
    if (lasts !== music.sleepAidStopDuration) {
      this.speaker.after(music.sleepAidStopDuration * MINUTE, 'music ends')
    }
    this.sounds('music', music.musicId, music.volume)
  }

  preview(operation: number, musicId: number, volume: number) {
    if (this.state.sound === 'alarm') throw new Refused(IMPOSSIBLE)
    if (!operation) return this.state.sound === 'preview' ? this.fallSilent() : undefined
    this.silence()
    this.sounds('preview', musicId, volume)
  }

  /** A phone that is paired with its speaker plays over it. */
  playPhone() {
    const { duration } = this.state.speakerStop
    this.silence()
    if (duration) this.speaker.after(duration * MINUTE, 'phone falls silent')
    this.sounds('phone', 0, this.state.volume)
  }

  setSpeakerStop(stop: SpeakerStop) {
    this.state.speakerStop = stop
    if (this.state.sound === 'phone') this.speaker.after(stop.duration * MINUTE, 'phone falls silent')
  }

  /** It notes by its own clock when an alarm was set. Nobody knows whether it also tells that, or what the phone has said. */
  keep(alarm: PillowAlarm) {
    if (alarm.id < 0 || alarm.id >= SLOTS) throw new Refused(IMPOSSIBLE)
    if (alarm.volume < 2 || alarm.volume > 16) throw new Refused(IMPOSSIBLE)
    const others = this.state.records.filter(({ id }) => id !== alarm.id)
    const since = Math.floor(this.speaker.now() / 1000)
    const record = { ...alarm, timestamp: this.terse ? alarm.timestamp : since, since }
    this.state.records = (alarm.invalid ? [...others, record] : others).sort((one, other) => one.id - other.id)
    this.planAlarm()
  }

  private planAlarm() {
    const now = this.speaker.now()
    const times = this.alarms.flatMap((alarm) => nextRing(alarm, now) ?? [])
    if (times.length) this.speaker.plan('alarm rings', Math.min(...times))
    else this.speaker.cancel('alarm rings')
  }

  private readonly does: Record<SpeakerEvent, () => void> = {
    'music ends': () => this.fallSilent(),
    'phone falls silent': () => this.fallSilent(),
    'track ends': () => {
      const { track, music } = this.state
      const { alarm = 0, sleep = 0 } = this.model.sounds ?? {}
      const isLast = track + 1 >= alarm
      if (isLast && !music.loop) return this.fallSilent()
      this.speaker.after(TRACK, 'track ends')
      this.sounds('music', isLast ? sleep : track + 1, this.state.volume)
    },
    'alarm rings': () => {
      const now = this.speaker.now()
      const place = this.alarms.findIndex((alarm) => nextRing(alarm, now - MINUTE) === now)
      const record = this.state.records[place]
      this.planAlarm()
      if (record && this.state.powered) this.ring(record, record.snoozeCount)
    },
    'alarm gives up': () => this.snooze(),
    'snooze ends': () => {
      const { woke } = this.state
      if (woke) this.ring(woke.record, woke.snoozes - 1)
    },
  }

  private ring(record: PillowAlarm, snoozes: number) {
    this.silence()
    this.state.woke = { record, snoozes }
    this.speaker.after(RINGS, 'alarm gives up')
    this.sounds('alarm', record.musicId, record.volume)
  }

  /** It comes again in a few minutes, if it may. */
  private snooze() {
    const { woke } = this.state
    this.fallSilent()
    if (woke?.snoozes) this.speaker.after(woke.record.snoozeLength * MINUTE, 'snooze ends')
  }

  protected override notice(side: number) {
    super.notice(side)
    this.feelHead()
  }

  /** Whoever lifts the head off a pillow that rings has silence, or a few more minutes. */
  private feelHead() {
    const { sound, offPillow, sides } = this.state
    if (sound !== 'alarm' || !offPillow.status || place(sides[0].sleeper) !== 'away') return
    if (offPillow.operation) this.fallSilent()
    else this.snooze()
  }

  protected override tellAsleep() {
    super.tellAsleep()
    const { sound, music, speakerStop } = this.state
    const ends = { music: music.smartSleepAid, phone: speakerStop.operation } as Partial<Record<Sound, number>>
    if (ends[sound]) this.fallSilent()
  }

  /** Shortly: a few more minutes of sleep, or its speaker for a phone, or not any more. */
  pressMusicKey() {
    const { sound } = this.state
    if (sound === 'alarm') this.snooze()
    else if (sound === 'phone') this.fallSilent()
    else if (sound === 'nothing') this.playPhone()
  }

  /** Longer: its own music, or an end of whatever sounds. */
  holdMusicKey() {
    if (this.state.sound === 'nothing') this.play(this.state.music)
    else this.fallSilent()
  }
}

export const musicPillows: Family<MusicPillow, MusicPillowApi> = {
  commands: {
    ...keepers.markingPillow.commands,
    getMusicVer: () => ({ musicVer: SOUNDS }),
    getWorkMode: (pillow) => pillow.mode,
    getSleepAidOperation: ({ state }) => state.music,
    sleepAidOperation: (pillow, music) => pillow.takeMusic(plain(music)),
    getSmartStopPlay: ({ state }) => state.speakerStop,
    smartStopPlay: (pillow, { operation, duration }) => pillow.setSpeakerStop({ operation, duration }),
    getLeavePillowAlarmConfig: ({ state }) => state.offPillow,
    leavePillowAlarmConfig({ state }, { status, operation }) {
      state.offPillow = { status, operation }
    },
    getAlarmConfig: (pillow) => pillow.listed(pillow.state.records.map(({ since: _, ...record }) => record)),
    setAlarmConfig: (pillow, alarm) => pillow.keep(plain(alarm)),
    alarmMusicPreview: (pillow, { operation, musicId, volume }) => pillow.preview(operation, musicId, volume),
  },
  registrations: { ...keepers.chargeTellingPillow.registrations, registDeviceWorkModeCallback: null },
}

const heard: Record<Sound, string> = {
  nothing: '',
  music: 'plays',
  phone: 'plays what a phone sends',
  alarm: 'rings',
  preview: 'tries a sound',
}

export const musicPillowInHand = (pillow: MusicPillow): InHand => {
  const more = keeperInHand(pillow)
  return {
    state() {
      const { sound, track, volume } = pillow.state
      const sounds = heard[sound] && `${heard[sound]}${track ? ` ${track} at ${volume}` : ''}`
      return [more.state?.(), sounds].filter(Boolean).join('; ')
    },
    controls: [
      ...(more.controls ?? []),
      { kind: 'button', name: 'Press its music key', press: () => pillow.pressMusicKey() },
      { kind: 'button', name: 'Hold its music key', press: () => pillow.holdMusicKey() },
    ],
  }
}
