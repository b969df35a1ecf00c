import type { MonitorTcpApi } from '../../../src/platform/kit/monitorTcpApi'
import { Refused } from '../../faults'
import { recordNight } from '../../sleepers/night'
import {
  chance,
  depart,
  forget,
  goOn,
  liveReading,
  move,
  OUT_OF_BED,
  type Place,
  place,
  type Reading,
  STARTING,
} from '../../sleepers/sleeper'
import { MS_PER_MINUTE } from '../../units'
import { Agenda } from '../agenda'
import type { PhoneEnd } from '../commands'
import { BUSY, Device, type Home } from '../device'
import { Stream } from '../stream'
import type { MonitorEvent, MonitorState, Side } from './state'

const SHORTEST_NIGHT = 10 * MS_PER_MINUTE
const EMPTY_BED_TIME = 20 * MS_PER_MINUTE
const MAX_STORED_NIGHTS = 30
/**
 * After the sleeper has lain down, and after the live data has started, it takes this long to measure the first rates.
 */
const FIRST_RATES = 8000
const NO_RATES = { heartRate: 255, breathRate: 255 }

/** A sleep monitor, with a sleeper on each side of the bed. Over Wi-Fi it uploads its nights by itself. */
export class Monitor<State extends MonitorState = MonitorState> extends Device<State, MonitorTcpApi> {
  readonly live: Stream<PhoneEnd>[]
  protected readonly agenda

  constructor(home: Home, state: State) {
    super(home, state)
    const { clock } = home
    this.agenda = new Agenda<MonitorEvent>(clock, state.due, (event, side) => this.happens[event](side))
    this.live = state.sides.map((_, side) => new Stream(clock, () => this.tellReading(side)))
  }

  override wake() {
    super.wake()
    for (const side of this.state.sides.keys()) this.awaitSleeper(side)
    this.agenda.catchUp()
  }

  /** Moves the sleeper by hand. This replaces the sleeper's own plan. */
  move(to: Place, side = 0) {
    move(this.state.sides[side].sleeper, to, this.agenda.now())
    this.notice(side)
  }

  /** The sleeper stays away for days. */
  depart(side = 0) {
    depart(this.state.sides[side].sleeper, this.agenda.now())
    this.notice(side)
  }

  turnOver(side = 0) {
    this.state.sides[side].sleeper.turns.push(this.agenda.now())
  }

  /** Without power the night ends. The monitor keeps what it has recorded. */
  override pullPlug() {
    for (const [side, { collectingSince }] of this.state.sides.entries()) if (collectingSince) this.endNight(side)
    super.pullPlug()
  }

  override plugIn() {
    super.plugIn()
    for (const [side, { sleeper }] of this.state.sides.entries()) if (place(sleeper) !== 'away') this.collect(side)
  }

  /** No update while live data is running. */
  override update(version: string) {
    if (this.live.some((stream) => stream.running())) throw new Refused(BUSY)
    super.update(version)
  }

  /** The id of the user whose nights are recorded on this side. */
  sleeperOn = (side: number) => this.home.server.userOn(this, side)

  /** The user of this side unbinds the monitor on another phone. */
  release(side: number) {
    this.home.server.release(this, side)
  }

  /** Ends the night, and starts the next one at once. */
  stopCollecting(side: number) {
    this.endNight(side)
    this.collect(side)
  }

  override forget(phone: PhoneEnd) {
    for (const stream of this.live) stream.end(phone)
  }

  private readonly happens: Record<MonitorEvent, (side: number) => void> = {
    'sleeper moves': (side) => {
      goOn(this.state.sides[side].sleeper)
      this.notice(side)
    },
    'bed stays empty': (side) => {
      if (this.state.sides[side].collectingSince) this.endNight(side)
    },
    'nights are uploaded': () => this.upload(),
    'work begins or ends': () => this.checkHours(),
  }

  /** Most monitors record at any hour. */
  protected checkHours() {}

  private awaitSleeper(side: number) {
    const [next] = this.state.sides[side].sleeper.plan
    if (next) this.agenda.plan('sleeper moves', next.at, side)
    else this.agenda.cancel('sleeper moves', side)
  }

  /** The sensor detects the sleeper's last move. */
  protected notice(side: number) {
    this.awaitSleeper(side)
    const state = this.state.sides[side]
    if (!this.state.powered) return
    const where = place(state.sleeper)
    if (where !== 'asleep') this.home.server.tellSleepAid(this, side, false)
    if (where === 'away') return this.agenda.after(EMPTY_BED_TIME, 'bed stays empty', side)
    this.agenda.cancel('bed stays empty', side)
    if (!state.collectingSince) {
      state.toldAsleep = false
      this.collect(side)
    }
    if (where === 'asleep' && !state.toldAsleep) {
      state.toldAsleep = true
      this.tellAsleep()
      this.home.server.tellSleepAid(this, side, true)
    }
  }

  protected tellAsleep() {
    this.tell('registerDeviceStatusFlagCallback', { sleepAidFlag: 0 })
  }

  protected collect(side: number) {
    const state = this.state.sides[side]
    state.collectingSince = this.agenda.now()
    forget(state.sleeper, state.collectingSince)
  }

  /** Stores the night until the sleeper got up, unless it is too short for a report. */
  protected endNight(side: number) {
    const { sleeper, collectingSince } = this.state.sides[side]
    const last = sleeper.moves[sleeper.moves.length - 1]
    const end = last.place === 'away' ? last.at : this.agenda.now()
    this.state.sides[side].collectingSince = 0
    if (end - collectingSince < SHORTEST_NIGHT) return
    this.state.nights.push({ side, night: recordNight(this.state, sleeper, collectingSince, end) })
    if (this.state.nights.length > MAX_STORED_NIGHTS) this.state.nights.shift()
    this.uploadSoon()
  }

  private uploadSoon() {
    if (!this.online || !this.state.nights.length) return
    this.agenda.after(5000 + 5000 * chance(this.agenda.now() / 1000), 'nights are uploaded')
  }

  private upload() {
    for (const { side, night } of this.state.nights.splice(0)) {
      this.home.server.takeNight(this, side, night)
      const { deviceId, deviceType } = this
      this.tell('registerHistoryUploadOverCallback', { deviceId, deviceType, serialNumber: side })
    }
  }

  override onlineChanged() {
    super.onlineChanged()
    if (this.online) this.uploadSoon()
    else {
      for (const stream of this.live) stream.endAll()
      this.agenda.cancel('nights are uploaded')
    }
  }

  /** What it measures now. */
  protected reading(side: number): Reading {
    const now = this.agenda.now()
    const { sleeper } = this.state.sides[side]
    const reading = liveReading(sleeper, now)
    const waiting = now - Math.max(this.live[side].since, inBedSince(this.state.sides[side])) < FIRST_RATES
    return {
      ...reading,
      ...(waiting && { ...NO_RATES, status: reading.status === OUT_OF_BED ? OUT_OF_BED : STARTING }),
    }
  }

  protected tellReading(side: number) {
    const { room } = this.state
    this.tell('registerRealDataCallback', {
      deviceType: this.deviceType,
      serialNumber: side,
      realDataList: [{ ...this.reading(side), eTemp: room.temperature, eWet: room.humidity }],
    })
  }
}

/** When the sleeper last came to bed, or 0 while they are out of bed. */
function inBedSince({ sleeper: { moves } }: Side) {
  const up = moves.findLastIndex(({ place }) => place === 'away')
  return moves[up + 1]?.at ?? 0
}
