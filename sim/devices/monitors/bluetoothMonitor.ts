import type { StoredNight } from '../../../src/platform/kit/storedNights'
import { Refused } from '../../faults'
import type { Identity, Model } from '../../models'
import { place } from '../../sleepers/sleeper'
import { MINUTES_PER_DAY, MS_PER_MINUTE } from '../../units'
import type { PhoneEnd } from '../commands'
import { BUSY } from '../device'
import { Monitor } from './monitor'
import { type MonitorState, newMonitor } from './state'

const NOT_LOGGED_IN = -1
const FLASH_TIME = 60_000
const BUSY_TIME = 1500
const LOW_BATTERY = [20, 10, 5]

interface Hours {
  hour: number
  minute: number
  duration: number
}

export interface BluetoothMonitorState extends MonitorState {
  /** The nights that the server has already: their start times in epoch seconds. */
  marked: number[]
  charging: boolean
  /** The hours in which a clip-on monitor records. `duration` in minutes. */
  hours: Hours
}

export const newBluetoothMonitor = (identity: Identity, model: Model, now: number): BluetoothMonitorState => ({
  ...newMonitor(identity, model, now),
  marked: [],
  charging: false,
  hours: { hour: 22, minute: 0, duration: 9 * 60 },
})

/** A monitor without Wi-Fi. It stores its nights until a phone fetches them over Bluetooth. */
export class BluetoothMonitor<State extends BluetoothMonitorState = BluetoothMonitorState> extends Monitor<State> {
  override wake() {
    super.wake()
    this.checkHours()
  }

  setHours(hours: Hours) {
    this.state.hours = hours
    this.checkHours()
  }

  /** Minutes since its recording hours last began. */
  private get sinceBegin() {
    const { hour, minute } = this.state.hours
    const now = new Date(this.agenda.now())
    return (60 * (now.getHours() - hour) + now.getMinutes() - minute + MINUTES_PER_DAY) % MINUTES_PER_DAY
  }

  private get isAtWork() {
    return !this.model.clipOn || this.sinceBegin < this.state.hours.duration
  }

  protected override collect(side: number) {
    if (this.isAtWork) super.collect(side)
  }

  /** A clip-on monitor starts and stops recording by its hours. */
  protected override checkHours() {
    if (!this.model.clipOn) return
    const { sides, hours } = this.state
    const [{ sleeper, collectingSince }] = sides
    if (!this.isAtWork && collectingSince) this.endNight(0)
    if (this.isAtWork && !collectingSince && place(sleeper) !== 'away') this.collect(0)
    const next = this.isAtWork ? hours.duration : MINUTES_PER_DAY
    this.agenda.after((next - this.sinceBegin) * MS_PER_MINUTE, 'work begins or ends')
  }

  /** The user who has logged in over the current connection. */
  private user: number | undefined
  /** Until then its light flashes. Pressing the button in this time confirms that the device belongs to the user. */
  private waitsUntil = 0
  /** For a moment after that it accepts no login. */
  private busyUntil = 0

  logIn(userId: number) {
    if (this.home.clock.now() < this.busyUntil) throw new Refused(BUSY)
    this.user = userId
  }

  /** Without a login it gives no data. */
  needLogin() {
    if (this.user === undefined) throw new Refused(NOT_LOGGED_IN)
  }

  override forget(phone: PhoneEnd) {
    super.forget(phone)
    this.user = undefined
    this.waitsUntil = 0
  }

  awaitButton() {
    this.waitsUntil = this.home.clock.now() + FLASH_TIME
  }

  get awaitsButton() {
    return this.home.clock.now() <= this.waitsUntil
  }

  pressButton() {
    if (!this.awaitsButton) return
    this.waitsUntil = 0
    this.busyUntil = this.home.clock.now() + BUSY_TIME
    this.radio.tell('registCollectionStatusCallback', [[this.terse ? { status: 240 } : { status: 240, value: 1 }]])
  }

  /** Unlike other monitors it doesn't start the next night at once. */
  override stopCollecting(side: number) {
    if (this.state.sides[side].collectingSince) this.endNight(side)
  }

  startCollecting(side: number) {
    if (!this.state.sides[side].collectingSince) this.collect(side)
  }

  /** The stored nights, oldest first. */
  stored(from = 0, to = Number.POSITIVE_INFINITY): StoredNight[] {
    const isMeant = ({ summary: { startTime } }: StoredNight) => startTime >= from && startTime <= to
    return this.state.nights.map(({ night }) => storedNight(night, this)).filter(isMeant)
  }

  mark(from: number, to: number) {
    const starts = this.stored(from, to).map(({ summary }) => summary.startTime)
    this.state.marked.push(...starts)
  }

  override charge(percent: number) {
    const before = this.state.battery
    super.charge(percent)
    if (LOW_BATTERY.some((limit) => before > limit && percent <= limit)) this.tellBattery()
  }

  plugCharger(charging: boolean) {
    this.state.charging = charging
    this.tellBattery()
  }

  protected override tellAsleep() {
    this.radio.tell('registCollectionStatusCallback', [[{ status: 6, value: 1 }]])
    this.radio.tell('registerPostMessage', [65, { sleepFlag: 1 }])
  }

  protected override tellReading(side: number) {
    const { room, sides } = this.state
    const { temperature, humidity } = room
    const air = this.model.notices?.includes('air') && { temp: Math.round(100 * temperature), humidity }
    const reading = { ...this.reading(side), sleepFlag: Number(sides[side].toldAsleep), ...air }
    this.radio.tell('registRealtimeDataCallback', [[reading]])
  }

  /** 0 on battery, 1 charging, 2 full. */
  get power() {
    const { charging, battery } = this.state
    return charging ? 1 + Number(battery === 100) : 0
  }

  private tellBattery() {
    const { battery } = this.state
    this.radio.tell('registCollectionStatusCallback', [[{ status: 1, value: battery }]])
    this.radio.tell('registElectCallback', [this.power, battery])
    this.radio.tell('registerPostMessage', [64, { battery }])
  }
}

function storedNight(
  { summary, detail }: MonitorState['nights'][number]['night'],
  { model, terse }: BluetoothMonitor,
): StoredNight {
  const { startTime, recordCount, stopMode, firmwareVers, timeStep } = summary
  const { breathRate, heartRate, status, statusValue, eTemp, eHumidity } = detail
  const air = model.notices?.includes('air') && { temperature: eTemp, humidity: eHumidity }
  const about = { startTime, recordCount, stopMode, firmwareVers }
  if (model.clipOn) {
    return {
      summary: { ...about, Interval: timeStep },
      feature1: breathRate,
      feature2: heartRate,
      flag: status,
      ...air,
    }
  }
  const lists = { data1: breathRate, data2: heartRate, data3: status, data4: statusValue }
  const step = terse && model.keepsPieces ? { Interval: timeStep } : { timeStep }
  return { summary: { ...about, ...step }, detail: { ...lists, ...air } }
}
