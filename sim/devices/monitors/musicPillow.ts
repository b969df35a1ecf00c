/*
 * Simulates a sleep monitoring pillow that can also play music, ring alarms and answer phone
 * commands. One state field holds the current sound, so a new sound replaces the old one. Starting
 * a sound follows a fixed order: silence and cancel its timers, plan the new ones, then store the
 * sound and push the work mode to phones. Timers live in the speaker's own agenda, whose events
 * lead back into the same methods. The sleeper's moves reach the speaker through the overridden
 * monitor hooks, and the command table and card at the end call the public methods.
 */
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
import { MS_PER_MINUTE } from '../../units'
import { Agenda, type Due } from '../agenda'
import type { OwnCard } from '../card'
import type { Family } from '../commands'
import type { Home } from '../device'
import { type Alarm, nextRing } from '../lamps/alarm'
import { plain } from '../sent'
import { BluetoothMonitor, type BluetoothMonitorState, newBluetoothMonitor } from './bluetoothMonitor'
import { bluetoothMonitors } from './bluetoothMonitorCommands'
import { bluetoothMonitorCard } from './card'

/** How long an alarm rings when it isn't stopped. */
const ALARM_TIME = 10 * MS_PER_MINUTE
/** The length of every track, in milliseconds. */
const TRACK_LENGTH = 180_000

const IMPOSSIBLE = -1
const SOUNDS = 12
/**
 * Limits the sleep aid music only. Alarms have a scale of their own, from 2 to 16.
 */
const LOUDEST = 8
/**
 * Alarm ids run from 0 to 4.
 */
const SLOTS = 5
const PLAYS_PHONE = 2

/** What its speaker plays. */
type Sound = 'nothing' | 'music' | 'phone' | 'alarm' | 'preview'

type SpeakerEvent =
  'music ends' | 'track ends' | 'phone falls silent' | 'alarm rings' | 'alarm gives up' | 'snooze ends'

interface MusicPillowState extends BluetoothMonitorState {
  sound: Sound
  /**
   * Changes as tracks follow each other, while `music.musicId` stays at the track that was asked
   * for. It keeps its last value in silence.
   */
  track: number
  volume: number
  /** The latest settings of the sleep aid. */
  music: PillowMusic
  /**
   * `duration` limits a phone's music, in minutes. A nonzero `operation` stops that music when the
   * user falls asleep.
   */
  speakerStop: SpeakerStop
  offPillow: OffPillowRecord
  /**
   * The alarms that phones have written, in the order of their ids. `since`: when they were written, in epoch seconds.
   */
  records: (PillowAlarm & { since: number })[]
  /** The alarm that rang last, and how many snoozes are left. */
  woke?: { record: PillowAlarm; snoozes: number }
  /**
   * Separate from the monitor's `due`, because the two agendas have different events.
   */
  speakerDue: Due<SpeakerEvent>[]
}

/** The factory settings. */
const factorySettings: PillowMusic = {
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
    ...newBluetoothMonitor(identity, model, now),
    sound: 'nothing',
    track: musicId,
    volume: 4,
    music: { ...factorySettings, musicId },
    speakerStop: { operation: 0, duration: 0 },
    offPillow: { status: 0, operation: 0 },
    records: [],
    speakerDue: [],
  }
}

/** A pillow with a speaker. It records the night also while it plays. */
export class MusicPillow extends BluetoothMonitor<MusicPillowState> {
  private readonly speaker: Agenda<SpeakerEvent>

  constructor(home: Home, state: MusicPillowState) {
    super(home, state)
    // The handlers in `does` are ready here, as class fields are initialised right after `super`
    // returns.
    this.speaker = new Agenda(home.clock, state.speakerDue, (event) => this.does[event]())
  }

  override wake() {
    super.wake()
    // The inherited `wake` can't reach this private agenda, so it has to catch up here.
    this.speaker.catchUp()
  }

  override pullPlug() {
    // Cancels the timers of the current sound, but leaves the next alarm planned. Without power
    // that alarm passes unheard, because its handler checks `powered`.
    this.silence()
    super.pullPlug()
  }

  /**
   * While music plays, this reports the track and volume that are heard. Otherwise it reports the
   * stored settings, even when an alarm rings with another sound and volume.
   */
  get mode(): PillowMode {
    const { sound, track, volume, music } = this.state
    const plays = sound === 'music'
    return {
      sleepAidMusictStatus: Number(plays),
      sleepAidMusicId: plays ? track : music.musicId,
      sleepAidVolume: plays ? volume : music.volume,
      loop: music.loop,
      bleStatus: sound === 'phone' ? PLAYS_PHONE : 0,
      ...(!this.terse && { alarmStatus: Number(sound === 'alarm') }),
    }
  }

  /**
   * Keeps the order of `records`, since the handler of 'alarm rings' uses an index from this list
   * to find the record. `since` turns from seconds into milliseconds.
   */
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

  /**
   * Tells phones nothing, so a caller that starts another sound sends one message instead of two.
   * 'alarm rings' is left out on purpose of this list: the next alarm must survive any change of
   * sound. A waiting snooze does not survive it.
   */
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
    // Must come before the new timers are planned, because it cancels the same events.
    this.silence()
    this.speaker.after(sleepAidStopDuration * MS_PER_MINUTE, 'music ends')
    this.speaker.after(TRACK_LENGTH, 'track ends')
    this.sounds('music', musicId, volume)
  }

  private fallSilent() {
    this.silence()
    this.changed()
  }

  /** Takes all settings of the sleep aid at once. A track that is playing already doesn't start again. */
  takeMusic(music: PillowMusic) {
    if (music.volume < 1 || music.volume > LOUDEST) throw new Refused(IMPOSSIBLE)
    const { sound, track } = this.state
    if (music.musicSwitch && sound === 'alarm') throw new Refused(IMPOSSIBLE)
    // Compares with the track that plays now, not with the one asked for earlier. If music began
    // at 2 and has moved on to 3, settings with id 2 start track 2 again, while id 3 lets the
    // music go on.
    const isNew = sound !== 'music' || track !== music.musicId
    const lasts = this.state.music.sleepAidStopDuration
    this.state.music = music
    // Switching off ends only the sleep aid music. A phone's music, a preview or an alarm goes on,
    // and phones just hear of the change.
    if (!music.musicSwitch) return sound === 'music' ? this.fallSilent() : this.changed()
    if (isNew) return this.play(music)
    // The time is counted again from now, and only when the duration has changed. A new volume
    // alone doesn't prolong the music.
    if (lasts !== music.sleepAidStopDuration) {
      this.speaker.after(music.sleepAidStopDuration * MS_PER_MINUTE, 'music ends')
    }
    this.sounds('music', music.musicId, music.volume)
  }

  /**
   * A preview has no timer: it lasts until it is stopped or another sound replaces it. Music that
   * it interrupts doesn't resume. While an alarm rings, even stopping a preview is refused.
   */
  preview(operation: number, musicId: number, volume: number) {
    if (this.state.sound === 'alarm') throw new Refused(IMPOSSIBLE)
    if (!operation) return this.state.sound === 'preview' ? this.fallSilent() : undefined
    this.silence()
    this.sounds('preview', musicId, volume)
  }

  /** A paired phone plays music over its speaker. */
  playPhone() {
    const { duration } = this.state.speakerStop
    this.silence()
    // With a duration of 0 no end is planned, and the phone's music plays on.
    if (duration) this.speaker.after(duration * MS_PER_MINUTE, 'phone falls silent')
    this.sounds('phone', 0, this.state.volume)
  }

  setSpeakerStop(stop: SpeakerStop) {
    this.state.speakerStop = stop
    if (this.state.sound === 'phone') this.speaker.after(stop.duration * MS_PER_MINUTE, 'phone falls silent')
  }

  /**
   * Stores an alarm with the time of its own clock. It isn't known whether the real pillow later reports that time or
   * the phone's.
   */
  keep(alarm: PillowAlarm) {
    if (alarm.id < 0 || alarm.id >= SLOTS) throw new Refused(IMPOSSIBLE)
    if (alarm.volume < 2 || alarm.volume > 16) throw new Refused(IMPOSSIBLE)
    const others = this.state.records.filter(({ id }) => id !== alarm.id)
    const since = Math.floor(this.speaker.now() / 1000)
    const record = { ...alarm, timestamp: this.terse ? alarm.timestamp : since, since }
    // A nonzero `invalid` stores the alarm in place of the one with the same id, and zero deletes
    // that id. The sorting keeps the order that `records` promises.
    this.state.records = (alarm.invalid ? [...others, record] : others).sort((one, other) => one.id - other.id)
    this.planAlarm()
  }

  private planAlarm() {
    const now = this.speaker.now()
    // Alarms without a next ring drop out. Only the earliest time is planned, so this has to run
    // after each change of the records and each ring.
    const times = this.alarms.flatMap((alarm) => nextRing(alarm, now) ?? [])
    if (times.length) this.speaker.plan('alarm rings', Math.min(...times))
    else this.speaker.cancel('alarm rings')
  }

  private readonly does: Record<SpeakerEvent, () => void> = {
    'music ends': () => this.fallSilent(),
    'phone falls silent': () => this.fallSilent(),
    'track ends': () => {
      // The sleep tracks run from `sleep` up to, but not including, `alarm`. With 1 and 7, track 6
      // is the last: it is followed by track 1 if `loop` is set, and by silence otherwise.
      const { track, music } = this.state
      const { alarm = 0, sleep = 0 } = this.model.sounds ?? {}
      const isLast = track + 1 >= alarm
      if (isLast && !music.loop) return this.fallSilent()
      this.speaker.after(TRACK_LENGTH, 'track ends')
      this.sounds('music', isLast ? sleep : track + 1, this.state.volume)
    },
    'alarm rings': () => {
      const now = this.speaker.now()
      // Asks from a minute earlier, so that an alarm due exactly now counts as the next one. If
      // two are due together, the one with the lower id rings.
      const place = this.alarms.findIndex((alarm) => nextRing(alarm, now - MS_PER_MINUTE) === now)
      const record = this.state.records[place]
      // Comes before the power check, so that the alarms after this one stay planned without power
      // too.
      this.planAlarm()
      if (record && this.state.powered) this.ring(record, record.snoozeCount)
    },
    'alarm gives up': () => this.snooze(),
    'snooze ends': () => {
      const { woke } = this.state
      // With a `snoozeCount` of 2, the alarm rings with 2, 1 and 0 snoozes left, three times in
      // all.
      if (woke) this.ring(woke.record, woke.snoozes - 1)
    },
  }

  private ring(record: PillowAlarm, snoozes: number) {
    this.silence()
    this.state.woke = { record, snoozes }
    this.speaker.after(ALARM_TIME, 'alarm gives up')
    this.sounds('alarm', record.musicId, record.volume)
  }

  /** Stops the alarm, which rings again after some minutes if a snooze is left. */
  private snooze() {
    const { woke } = this.state
    // Has to come first: it cancels 'snooze ends', and would otherwise remove the snooze planned
    // below.
    this.fallSilent()
    if (woke?.snoozes) this.speaker.after(woke.record.snoozeLength * MS_PER_MINUTE, 'snooze ends')
  }

  protected override notice(side: number) {
    super.notice(side)
    this.feelHead()
  }

  /** When the user lifts the head off the ringing pillow, the alarm stops or snoozes, as it is set. */
  private feelHead() {
    const { sound, offPillow, sides } = this.state
    // Only the first side counts, as the pillow's speaker serves one sleeper.
    if (sound !== 'alarm' || !offPillow.status || place(sides[0].sleeper) !== 'away') return
    if (offPillow.operation) this.fallSilent()
    else this.snooze()
  }

  protected override tellAsleep() {
    super.tellAsleep()
    const { sound, music, speakerStop } = this.state
    // Sounds that are missing here, such as an alarm or a preview, go on when the user falls
    // asleep.
    const ends = { music: music.smartSleepAid, phone: speakerStop.operation } as Partial<Record<Sound, number>>
    if (ends[sound]) this.fallSilent()
  }

  /** A short press snoozes the alarm, or starts or stops the music of a phone. */
  pressMusicKey() {
    // During a snooze the sound is 'nothing', so a press starts the phone's music, which also
    // cancels the waiting snooze. Own music and previews ignore this key.
    const { sound } = this.state
    if (sound === 'alarm') this.snooze()
    else if (sound === 'phone') this.fallSilent()
    else if (sound === 'nothing') this.playPhone()
  }

  /** A long press starts the pillow's own music, or stops any sound. */
  holdMusicKey() {
    // Stopping an alarm this way leaves no snooze, unlike a short press.
    if (this.state.sound === 'nothing') this.play(this.state.music)
    else this.fallSilent()
  }
}

export const musicPillows: Family<MusicPillow, MusicPillowApi> = {
  commands: {
    ...bluetoothMonitors.markingPillow.commands,
    getMusicVer: () => ({ musicVer: SOUNDS }),
    getWorkMode: (pillow) => pillow.mode,
    getSleepAidOperation: ({ state }) => state.music,
    // The copy drops callbacks that came with the command, so the stored state stays plain data.
    sleepAidOperation: (pillow, music) => pillow.takeMusic(plain(music)),
    getSmartStopPlay: ({ state }) => state.speakerStop,
    smartStopPlay: (pillow, { operation, duration }) => pillow.setSpeakerStop({ operation, duration }),
    getLeavePillowAlarmConfig: ({ state }) => state.offPillow,
    leavePillowAlarmConfig({ state }, { status, operation }) {
      state.offPillow = { status, operation }
    },
    // `since` is the simulation's own field, so phones don't get it.
    getAlarmConfig: (pillow) => pillow.listed(pillow.state.records.map(({ since: _, ...record }) => record)),
    setAlarmConfig: (pillow, alarm) => pillow.keep(plain(alarm)),
    alarmMusicPreview: (pillow, { operation, musicId, volume }) => pillow.preview(operation, musicId, volume),
  },
  registrations: { ...bluetoothMonitors.chargeTellingPillow.registrations, registDeviceWorkModeCallback: null },
}

const heard: Record<Sound, string> = {
  nothing: '',
  music: 'plays',
  phone: 'plays what a phone sends',
  alarm: 'rings',
  preview: 'tries a sound',
}

export const musicPillowCard = (pillow: MusicPillow): OwnCard => {
  const more = bluetoothMonitorCard(pillow)
  return {
    state() {
      const { sound, track, volume } = pillow.state
      // Track 3 at volume 4 reads "plays 3 at 4". Track 0 is left out together with its volume,
      // which also covers a phone's music.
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
