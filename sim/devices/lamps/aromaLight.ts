/*
 * Simulates a lamp with light, music and scent that acts on its own at set times. One agenda,
 * whose events are stored in `state.later`, holds the next start of a scent timer, the end of a
 * running scent and the repeat of a snoozed alarm. Due events arrive in `follow`, which changes
 * the state, plans the next start and reports the change. New timers have to go through
 * `setTimers`, which also replans.
 */
import type { ScentTimer } from '../../../src/platform/kit/aromaLightApi'
import type { KeySwitches } from '../../../src/platform/kit/clockApi'
import { LAMP_LIGHT } from '../../../src/platform/kit/sceneLampApi'
import type { Identity, Model } from '../../models'
import { MS_PER_MINUTE } from '../../units'
import { Agenda, type Due } from '../agenda'
import type { Home } from '../device'
import { type Alarm, nextRing } from './alarm'
import { newSceneLamp, SceneLamp, type SceneLampState } from './sceneLamp'

const PREVIEWS = 3

type ScentEvent = 'scent comes' | 'scent goes' | 'wakes again'

interface AromaLightState extends SceneLampState {
  /** 0 none, 1 slow, 2 moderate, 3 fast. */
  scent: number
  timers: ScentTimer[]
  /** What its key switches on. */
  key: KeySwitches
  /** The last alarm, which rings again after a snooze. `left`: how many snoozes are left. */
  snoozed?: Alarm
  left: number
  later: Due<ScentEvent>[]
}

export const newAromaLight = (identity: Identity, model: Model): AromaLightState => ({
  ...newSceneLamp(identity, model),
  scent: 0,
  timers: [],
  key: { musicSwitch: 1, lightSwitch: 1, fragranceSwitch: 1 },
  left: 0,
  later: [],
})

/** A light that also plays music and scents the bedroom. */
export class AromaLight extends SceneLamp<AromaLightState> {
  private readonly later

  constructor(home: Home, state: AromaLightState) {
    super(home, state)
    this.later = new Agenda<ScentEvent>(home.clock, state.later, (event) => this.follow(event))
  }

  override wake() {
    super.wake()
    this.later.catchUp()
  }

  override get mode() {
    const { shines, scent, previews } = this.state
    // Light of every kind counts as on here, so the sleep aid and a waking alarm give the same
    // `lightStatus`.
    const lightStatus = shines === 'off' ? LAMP_LIGHT.off : LAMP_LIGHT.light
    return { ...super.mode, lightStatus, aromaStatus: scent, alarmStatus: previews ? PREVIEWS : 0 }
  }

  override darken() {
    super.darken()
    this.state.scent = 0
    // Without this, the end of a scent that was already stopped would cut off a later one: a timer
    // from 20:00 for 30 min, darkened at 20:10, would still end a scent begun at 20:20.
    this.later.cancel('scent goes')
  }

  /** Starts the sleep aid: light, music and scent as they are set for the evening. */
  helpToSleep({ lightSwitch, musicSwitch, fragranceSwitch }: KeySwitches) {
    const { evening } = this.state
    this.darken()
    if (lightSwitch) this.shine('sleepAid', evening)
    this.play(musicSwitch)
    // Only a missing rate becomes 2; a stored 0 stays 0.
    this.state.scent = fragranceSwitch ? (evening.scent ?? 2) : 0
    this.restartAidTimer()
  }

  protected override switchOn() {
    this.helpToSleep(this.state.key)
  }

  /** While an alarm rings, the key starts the snooze. */
  override pressKey() {
    const { snoozed, left, scent, shines, plays } = this.state
    // Worked out before `super.pressKey()` can end the waking. With 3 snoozes of 5 min, three
    // presses each bring the alarm back after 5 min and take `left` to 0; the fourth ends it.
    const sleepsOn = this.wakes && snoozed?.snooze && left > 0
    if (!sleepsOn && shines === 'off' && !plays && scent) this.darken()
    else super.pressKey()
    if (sleepsOn) {
      this.state.left--
      this.later.after((snoozed.snooze?.minutes ?? 0) * MS_PER_MINUTE, 'wakes again')
    } else this.later.cancel('wakes again')
    this.changed()
  }

  protected override wakeWith(alarm: Alarm) {
    super.wakeWith(alarm)
    this.state.scent = alarm.scent ?? 0
    // A repeat from `follow` passes the same object, so `left` goes on counting down instead of
    // being filled up again.
    if (this.state.snoozed === alarm) return
    this.state.snoozed = alarm
    this.state.left = alarm.snooze?.times ?? 0
  }

  setTimers(timers: ScentTimer[]) {
    this.state.timers = timers
    this.planScent(this.now())
  }

  private planScent(after: number) {
    const times = this.state.timers.flatMap((timer) => timeOf(timer, after) ?? [])
    // Only the earliest start is planned, and `follow` plans the one after it. An empty list must
    // cancel, as `Math.min()` of nothing is Infinity.
    if (times.length) this.later.plan('scent comes', Math.min(...times))
    else this.later.cancel('scent comes')
  }

  private follow(event: ScentEvent) {
    const now = this.later.now()
    if (event === 'scent goes') this.state.scent = 0
    if (event === 'wakes again' && this.state.snoozed) this.wakeWith(this.state.snoozed)
    if (event === 'scent comes') {
      // Finds the due timer by asking for its next start from a minute ago: one set for 21:00,
      // asked from 20:59, gives 21:00, which is `now`. If two start together, the first in the
      // list wins.
      const timer = this.state.timers.find((one) => timeOf(one, now - MS_PER_MINUTE) === now)
      if (timer && this.state.powered) {
        this.state.scent = timer.rate
        this.later.after(timer.duration * MS_PER_MINUTE, 'scent goes')
      }
      this.planScent(now)
    }
    this.changed()
  }

  /** Resets it to the factory settings. */
  reset() {
    const { wifi, firmware, bluetoothUpdate, due, later } = this.state
    this.darken()
    // `later` keeps its array because the agenda was built on it; the new array from
    // `newAromaLight` would separate the state from the agenda.
    Object.assign(this.state, newAromaLight(this.state, this.model), { wifi, firmware, bluetoothUpdate, due, later })
    this.setAlarms([])
    this.setTimers([])
    this.home.clock.setTimeout(() => this.radio.drop(), 100)
  }
}

/**
 * Puts a scent timer into the form of an alarm, so that `nextRing` can find its next start.
 */
const timeOf = ({ isOpen, week: days, hour, minute }: ScentTimer, after: number) =>
  nextRing({ on: isOpen === 1, days, hour, minute, since: 0 }, after)
