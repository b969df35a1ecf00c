import type { LampColour } from '../../../src/platform/kit/lampColour'
import { Refused } from '../../faults'
import type { Identity, Model } from '../../models'
import { MS_PER_MINUTE } from '../../units'
import { Agenda, type Due } from '../agenda'
import { Device, type DeviceState, type Home, newDevice } from '../device'
import { type Alarm, nextRing } from './alarm'

const IMPOSSIBLE = -1
/** How many minutes an alarm lasts if nobody stops it, unless it says so itself. */
const ALARM_LASTS = 30
/** After this time a change is sent to the phones, in milliseconds. */
const REPORT_DELAY = 200

/** The purpose of the light that is on. */
type Purpose = 'off' | 'light' | 'sleepAid' | 'relax' | 'night' | 'alarm'

export interface NightLight {
  on: boolean
  hour: number
  minute: number
  /** Minutes. */
  lasts: number
  brightness: number
  colour: LampColour
}

export interface LampState extends DeviceState {
  shines: Purpose
  colour: LampColour
  brightness: number
  plays: boolean
  track: number
  volume: number
  /** How long the sleep aid runs, in minutes. */
  aidLasts: number
  alarms: Alarm[]
  /** It shows or plays the preview of an alarm. */
  previews: boolean
  nightLight?: NightLight
  /** It is being connected to a Wi-Fi network. */
  settingUp: boolean
  due: Due<LampEvent>[]
}

type LampEvent = 'sleep aid ends' | 'alarm rings' | 'alarm ends'

export const newLamp = (identity: Identity, model: Model): LampState => ({
  ...newDevice(identity, model),
  shines: 'off',
  colour: { r: 232, g: 186, b: 32, w: 0 },
  brightness: 100,
  plays: false,
  track: model.sounds?.sleep ?? 0,
  volume: 5,
  aidLasts: 45,
  alarms: [],
  previews: false,
  settingUp: false,
  due: [],
})

/** A bedside lamp: light, often music, and alarms that also ring without a phone. */
export abstract class Lamp<State extends LampState = LampState, Api = object> extends Device<State, Api> {
  private readonly agenda

  constructor(home: Home, state: State) {
    super(home, state)
    this.agenda = new Agenda<LampEvent>(home.clock, state.due, (event) => this.happen(event))
  }

  /** Returns a function that reports the present state to the phones. `by` is the login that caused the change. */
  protected abstract snapshot(by?: number): () => void

  override wake() {
    super.wake()
    this.agenda.catchUp()
  }

  /** A terse lamp leaves out the details of light or music that is off. */
  protected withDetails<Mode extends object>(mode: Mode, isOn: boolean, ...details: (keyof Mode)[]): Mode {
    if (!this.terse || isOn) return mode
    const kept = Object.entries(mode).filter(([name]) => !details.includes(name as keyof Mode))
    return Object.fromEntries(kept) as Mode
  }

  override pullPlug() {
    this.darken()
    super.pullPlug()
  }

  now = () => this.agenda.now()

  /** Refuses commands while the lamp is being set up. */
  needFree(code: number) {
    if (this.state.settingUp) throw new Refused(code)
  }

  /** Refuses a command with a wrong or missing `deviceType`. */
  needOwnKind({ deviceType }: { deviceType: number }) {
    if (deviceType !== this.deviceType) throw new Refused(IMPOSSIBLE)
  }

  /** Reports the present state a moment later. By then it may have changed again. */
  changed(by?: number) {
    this.home.clock.setTimeout(this.snapshot(by), REPORT_DELAY)
  }

  shine(shines: Purpose, light: Partial<Pick<LampState, 'colour' | 'brightness'>> = {}) {
    Object.assign(this.state, { shines, previews: false, ...light })
  }

  darken() {
    Object.assign(this.state, { shines: 'off', plays: false, previews: false })
    this.agenda.cancel('sleep aid ends')
    this.agenda.cancel('alarm ends')
  }

  get helpsSleep() {
    return this.agenda.planned('sleep aid ends')
  }

  /** Starts the time of the sleep aid again. */
  restartAidTimer() {
    this.agenda.after(this.state.aidLasts * MS_PER_MINUTE, 'sleep aid ends')
  }

  setAlarms(alarms: Alarm[]) {
    this.state.alarms = alarms
    this.planAlarm(this.now())
  }

  /** In the hours of the night light, the key switches that light on. */
  protected get isNight() {
    const { nightLight } = this.state
    if (!nightLight?.on) return false
    const now = new Date(this.now())
    const since = 60 * (now.getHours() - nightLight.hour) + now.getMinutes() - nightLight.minute
    return (since + 1440) % 1440 < nightLight.lasts
  }

  /** The key on top. */
  pressKey() {
    const { shines, plays, nightLight } = this.state
    if (shines !== 'off' || plays) this.darken()
    else if (this.isNight && nightLight) this.shine('night', nightLight)
    else this.switchOn()
    this.changed()
  }

  /** Runs when the key is pressed while all is off. */
  protected switchOn() {
    this.shine('light')
  }

  private happen(event: LampEvent) {
    if (event !== 'alarm rings') this.darken()
    else if (this.state.powered) this.ring(this.now())
    this.planAlarm(this.now())
    this.changed()
  }

  /** The user is awake: an alarm that is due within this time rings now. */
  protected wakeEarly(within: number) {
    const due = this.state.due.find(({ what }) => what === 'alarm rings')
    if (!due || due.at - this.now() > within) return
    this.ring(due.at)
    this.planAlarm(due.at)
    this.changed()
  }

  private ring(at: number) {
    const alarm = this.state.alarms.find((one) => nextRing(one, at - MS_PER_MINUTE) === at)
    if (alarm) this.wakeWith(alarm)
  }

  protected wakeWith({ brightness, volume, sound, lasts }: Alarm) {
    if (brightness) this.shine('alarm', { brightness })
    Object.assign(this.state, { plays: volume > 0, volume, track: sound, previews: false })
    this.agenda.after((lasts || ALARM_LASTS) * MS_PER_MINUTE, 'alarm ends')
  }

  protected get wakes() {
    return this.agenda.planned('alarm ends')
  }

  private planAlarm(after: number) {
    const times = this.state.alarms.flatMap((alarm) => nextRing(alarm, after) ?? [])
    if (times.length) this.agenda.plan('alarm rings', Math.min(...times))
    else this.agenda.cancel('alarm rings')
  }
}
