import type {
  AromaTimerRecord,
  ClockAlarm,
  ClockConfig,
  ClockDarkHours,
  ClockNearbyApi,
  ClockTcpApi,
  ClockWorkMode,
  KeySwitches,
} from '../../../src/platform/kit/clockApi'
import type { LampColour } from '../../../src/platform/kit/lampColour'
import type { Identity, Model } from '../../models'
import type { Pairing } from '../../server/lampSettings'
import { MS_PER_MINUTE } from '../../units'
import type { Alarm } from './alarm'
import { Lamp, type LampState, newLamp } from './lamp'

const SETTING_UP = 16
/** The number of a preset colour. */
const RED = 2
const ANOTHER_LOGIN = 9999
const NO_AROMA = 3
const TELLS_MODE = 81
/** In these reports its key has switched on the light or the sleep aid, not a phone. */
const BY_KEY = { light: 3, sleepAid: 2 }
/** After a change it may still report its old brightness for so many milliseconds. */
const TELLS_OLD = 1000
/** How long it restarts after a change of `pinCodeFlag`. */
const RESTART_TIME = 3000

interface ClockLampState extends LampState {
  userId: number
  /** The number of a preset colour. */
  preset: number
  /** The sleep aid has its own light and music. */
  evening: { brightness: number; colour: LampColour; circle: number; track: number; volume: number }
  /** Its key has switched it on. */
  byKey: boolean
  /** The brightness before the last change. */
  dimmed?: { at: number; from: number }
  config: ClockConfig
  darkHours: ClockDarkHours
  /** The alarms that phones have written over Bluetooth. A clock on Wi-Fi gets its alarms from the maker's server. */
  records: ClockAlarm[]
  /** 0 to 2, or 3 for none. */
  aroma: number
  aromaTimers: AromaTimerRecord[]
  /** What its key switches on. */
  key: KeySwitches
}

/** The alarm of a new clock: at seven, and switched off. */
const builtIn: ClockAlarm & Record<string, number> = {
  alarmId: 0,
  alarmFlag: 0,
  isValid: 1,
  hour: 7,
  minute: 0,
  week: 127,
  brightness: 100,
  volume: 16,
  musicId: 31073,
  lazyCount: 3,
  lazyTime: 5,
  smartFlag: 1,
  smartOffset: 20,
  timestamp: 0,
}

const newEvening = { brightness: 30, colour: { r: 255, g: 35, b: 0, w: 0 }, circle: 1, volume: 10 }

export const newClockLamp = (identity: Identity, model: Model): ClockLampState => ({
  ...newLamp(identity, model),
  userId: 0,
  preset: 0,
  evening: { ...newEvening, track: model.sounds?.sleep ?? 0 },
  byKey: false,
  config: { timeMode: 0, syncTimeFlag: 1, bleFlag: 1, pinCodeFlag: 1 },
  darkHours: { sleepFlag: 0, startHour: 22, startMinute: 0, endHour: 7, endMinute: 0 },
  records: [builtIn],
  aroma: NO_AROMA,
  aromaTimers: [],
  key: { musicSwitch: 1, lightSwitch: 1, fragranceSwitch: 0 },
})

const minutesOf = (hour: number, minute: number) => 60 * hour + minute

/** A bedside clock with light and music, on Wi-Fi or over Bluetooth. */
export class ClockLamp extends Lamp<ClockLampState, ClockTcpApi & Pick<ClockNearbyApi, 'registerPostMsgHanlder'>> {
  get mode(): ClockWorkMode {
    const { shines, preset, plays, track, config, previews, aroma } = this.state
    const mode = {
      lightStatus: this.statusOf(shines !== 'off', BY_KEY.light),
      lightBrightness: shines === 'light' ? this.toldBrightness : 0,
      colorId: preset,
      sleepAidStatus: this.statusOf(this.helpsSleep, BY_KEY.sleepAid),
      sleepAidLightStatus: Number(shines === 'sleepAid'),
      sleepAidMusicStatus: Number(this.helpsSleep && plays),
      sleepAidMusicID: plays ? track : 0,
      timeMode: config.timeMode,
      syncTimeFlag: config.syncTimeFlag,
      alarmStatus: previews ? (this.model.server ? 5 : 3) : Number(this.terse),
      ...(this.model.aroma && { aromaStatus: aroma }),
    }
    return this.withDetails(
      this.withDetails(mode, shines === 'light', 'lightBrightness', 'colorId'),
      plays,
      'sleepAidMusicID',
    )
  }

  /** A terse clock also tells that its key has switched something on. */
  private statusOf(isOn: boolean, byKey: number) {
    return isOn && this.terse && this.state.byKey ? byKey : Number(isOn)
  }

  private get toldBrightness() {
    const { brightness, dimmed } = this.state
    return dimmed && !this.terse && this.now() - dimmed.at < TELLS_OLD ? dimmed.from : brightness
  }

  dim(brightness: number) {
    this.state.dimmed = { at: this.now(), from: this.state.brightness }
    this.state.brightness = brightness
  }

  protected override snapshot(by = 0) {
    const { deviceType } = this
    const { mode: content } = this
    if (this.model.server) {
      const mode = { ...content, deviceType, channelCode: by }
      return () => this.tell('registerWorkModeCallback', mode)
    }
    const message = { deviceType, msgType: TELLS_MODE, content }
    return () => this.tell('registerPostMsgHanlder', message)
  }

  /** The text on its display. Empty in the dark hours that the user has set. */
  get display() {
    const now = new Date(this.now())
    const { sleepFlag, startHour, startMinute, endHour, endMinute } = this.state.darkHours
    const since = (minute: number) => (minutesOf(now.getHours(), now.getMinutes()) - minute + 1440) % 1440
    const start = minutesOf(startHour, startMinute)
    if (sleepFlag && since(start) < since(minutesOf(endHour, endMinute))) return ''
    const hour12 = this.state.config.timeMode === 0
    return now.toLocaleTimeString('en-US', {
      hour: '2-digit',
      minute: '2-digit',
      hour12,
      hourCycle: hour12 ? undefined : 'h23',
    })
  }

  override darken() {
    super.darken()
    this.state.byKey = false
  }

  protected override switchOn() {
    this.state.byKey = true
    if (!this.model.aroma) return this.shine('light')
    const { musicSwitch, lightSwitch, fragranceSwitch } = this.state.key
    if (lightSwitch) this.shine('sleepAid', this.state.evening)
    if (musicSwitch) this.play()
    if (fragranceSwitch) this.state.aroma = 1
    this.restartAidTimer()
  }

  /** The music of the sleep aid. */
  play() {
    const { track, volume } = this.state.evening
    Object.assign(this.state, { plays: true, track, volume })
  }

  /** Another user's phone switches it to red light. */
  turnRed() {
    this.darken()
    this.state.preset = RED
    this.shine('light', { brightness: 40 })
    this.changed(ANOTHER_LOGIN)
  }

  /** Adds an alarm, or replaces the one with the same id. */
  keep(record: ClockAlarm) {
    const others = this.state.records.filter(({ alarmId }) => alarmId !== record.alarmId)
    this.state.records = (record.isValid ? [...others, record] : others).sort(
      (one, other) => one.alarmId - other.alarmId,
    )
    this.setAlarms(this.state.records.map((one) => this.ringing(one)))
  }

  private ringing(record: ClockAlarm): Alarm {
    const { alarmId, alarmFlag, hour, minute, week, brightness, volume, musicId, lazyCount, lazyTime } = record
    const before = this.state.alarms.find(({ id }) => id === alarmId)
    const alarm = { id: alarmId, on: alarmFlag === 1, hour, minute, days: week, brightness, volume, sound: musicId }
    const isSame = before && Object.entries(alarm).every(([name, value]) => before[name as keyof Alarm] === value)
    return { ...alarm, snooze: { times: lazyCount, minutes: lazyTime }, since: isSame ? before.since : this.now() }
  }

  /** The clock restarts after a change of `pinCodeFlag`: whether a phone needs a PIN to pair with its speaker. */
  restartSoon() {
    const { clock } = this.home
    clock.setTimeout(() => this.pullPlug(), 100)
    clock.setTimeout(() => this.plugIn(), RESTART_TIME)
  }

  /** Resets it to the factory settings. */
  reset() {
    const { wifi, firmware, bluetoothUpdate, due } = this.state
    Object.assign(this.state, newClockLamp(this.state, this.model), { wifi, firmware, bluetoothUpdate, due })
    this.home.clock.setTimeout(() => this.radio.drop(), 100)
  }

  /** Refuses new settings while it is being set up. */
  override takeSettings() {
    this.needFree(SETTING_UP)
    super.takeSettings()
  }

  override fetchSettings() {
    const { clockAlarms = [], darkHours } = this.home.server.settingsOf(this)
    this.setAlarms(
      clockAlarms.map(({ updated, record }) => ({
        id: record.seqid,
        on: record.isOpen === 1,
        hour: record.hour,
        minute: record.minute,
        days: record.weekday,
        brightness: record.lightIntensity,
        volume: record.volum,
        sound: record.musicSeqid,
        since: updated,
        snooze: { times: record.cycle, minutes: record.lazy },
      })),
    )
    if (!darkHours) return
    const [startHour, startMinute] = darkHours.sleepStarttime.split(':').map(Number)
    const [endHour, endMinute] = darkHours.sleepEndtime.split(':').map(Number)
    this.state.darkHours = { sleepFlag: darkHours.sleepFlag, startHour, startMinute, endHour, endMinute }
  }

  /** The paired monitor has detected that the user has fallen asleep, or is awake. */
  override hearSleeper(sleeps: boolean, pairing: Pairing) {
    if (!sleeps) return pairing.morningFlag ? this.wakeEarly(pairing.morningAwakeRange * MS_PER_MINUTE) : undefined
    if (!pairing.nightSleepFlag) return
    if (pairing.closeLight) this.shine('off')
    if (pairing.closeMusic) this.state.plays = false
    if (this.state.shines === 'off' && !this.state.plays) this.darken()
    this.changed()
  }
}
