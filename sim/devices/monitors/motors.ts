import type { BedKey } from '../../../src/platform/kit/bedApi'
import type { Clock } from '../../clock'
import { Refused } from '../../faults'
import { Agenda, type Due } from '../agenda'

/** Tenths of a degree. */
export const HIGHEST = { back: 550, legs: 400 }
/** Tenths of a degree in a second. */
const SPEED = 25
const STEP = 10
const REPORT_INTERVAL = 500
const STRETCH_TIME = 15 * 60_000

const LOCKED = 6
const END_REACHED = 7

type BedPart = keyof typeof HIGHEST
const parts = ['back', 'legs'] as const

/** The positions by key code, in tenths of a degree. */
const positions: Record<number, Record<BedPart, number>> = {
  20: { back: 450, legs: 150 },
  21: { back: 300, legs: 250 },
  22: { back: 0, legs: 0 },
  23: { back: 550, legs: 0 },
  24: { back: 120, legs: 80 },
  25: { back: 200, legs: 200 },
}
const SLEEP_AID = 24
const STRETCH = 25

/** The last movement of a part: it started at `since`, and may have ended. */
interface Movement {
  from: number
  to: number
  since: number
}

export interface MotorsState {
  back: Movement
  legs: Movement
  /** The key code of the chosen position, or 0 after a single part was moved. */
  mode: number
  lock: boolean
  stretchesUntil: number
  due: Due<'tells where it stands'>[]
}

const still = (at: number): Movement => ({ from: at, to: at, since: 0 })

export const newMotors = (): MotorsState => ({
  back: still(0),
  legs: still(0),
  mode: 0,
  lock: false,
  stretchesUntil: 0,
  due: [],
})

/** The motors of a motion bed. */
export class Motors {
  private readonly agenda

  constructor(
    clock: Clock,
    private readonly state: MotorsState,
    /** Called after each change, and repeatedly while a part is moving. */
    private readonly tell: () => void,
  ) {
    this.agenda = new Agenda(clock, state.due, () => this.goOn())
  }

  wake = () => this.agenda.catchUp()

  at(part: BedPart) {
    const { from, to, since } = this.state[part]
    const gone = (SPEED * (this.agenda.now() - since)) / 1000
    return Math.round(to > from ? Math.min(to, from + gone) : Math.max(to, from - gone))
  }

  get moving() {
    return parts.some((part) => this.at(part) !== this.state[part].to)
  }

  /** The state as phones get it. */
  get workMode() {
    const { mode, lock } = this.state
    const [angleBack, angleLeg] = parts.map((part) => this.at(part))
    return { mode, adjusting: this.moving, lock, light: false, angleBack, angleLeg }
  }

  /** A key of the remote control or of a phone. Stopping works also while the motors are locked. */
  press({ keycode, ctrlVal = 0, place = 0 }: BedKey) {
    if (!keycode) return this.stop(ctrlVal ? [parts[place]] : undefined)
    if (this.state.lock) throw new Refused(LOCKED)
    if (keycode in positions) return this.take(keycode)
    const part = parts[place]
    const end = keycode === 2 ? HIGHEST[part] : 0
    const direction = Math.sign(end - this.at(part))
    if (!direction) throw new Refused(END_REACHED)
    const next = this.at(part) + direction * STEP
    this.move(part, ctrlVal ? end : Math.max(0, Math.min(next, HIGHEST[part])))
  }

  /** Moves one part with the bed's own remote control. */
  move(part: BedPart, to: number) {
    this.state.mode = 0
    this.send(part, to)
    this.goOn()
  }

  stop(which: readonly BedPart[] = parts) {
    this.state.mode = 0
    for (const part of which) this.state[part] = still(this.at(part))
    this.goOn()
  }

  lock(locked: boolean) {
    this.state.lock = locked
    this.tell()
  }

  /** When the user has fallen asleep in the sleep aid position, the bed goes flat. */
  sleeperSleeps() {
    if (this.state.mode === SLEEP_AID) this.take(22)
  }

  private send(part: BedPart, to: number) {
    this.state[part] = { from: this.at(part), to, since: this.agenda.now() }
  }

  private take(position: number) {
    this.state.mode = position
    if (position === STRETCH) this.state.stretchesUntil = this.agenda.now() + STRETCH_TIME
    for (const part of parts) this.send(part, positions[position][part])
    this.goOn()
  }

  private goOn() {
    if (!this.moving && this.state.mode === STRETCH) this.stretch()
    this.tell()
    const arrivals = parts.map((part) => this.timeLeft(part)).filter(Boolean)
    if (arrivals.length) this.agenda.after(Math.min(REPORT_INTERVAL, ...arrivals), 'tells where it stands')
    else this.agenda.cancel('tells where it stands')
  }

  /** Milliseconds. */
  private timeLeft(part: BedPart) {
    return Math.ceil((Math.abs(this.state[part].to - this.at(part)) / SPEED) * 1000)
  }

  /** Moves up and down until the time is over. */
  private stretch() {
    const isOver = this.agenda.now() >= this.state.stretchesUntil
    if (isOver) this.state.mode = 0
    for (const part of parts) this.send(part, isOver || this.at(part) ? 0 : positions[STRETCH][part])
  }
}
