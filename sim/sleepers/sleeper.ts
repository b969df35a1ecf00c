import { MS_PER_HOUR, MS_PER_MINUTE } from '../units'

export type Place = 'away' | 'awake' | 'asleep'

export interface Move {
  at: number
  place: Place
}

/** A person on one side of a bed. Plain data. The same seed always gives the same night. */
export interface Sleeper {
  seed: number
  /** Past changes of place, oldest first. */
  moves: Move[]
  /** The times at which the user of the panel turned the sleeper over. */
  turns: number[]
  /** Future changes of place. None while the sleeper is on a journey. */
  plan: Move[]
}

/** What a monitor tells about a minute, or about a second, in `status`. */
export const CALM = 0
export const STARTING = 1
export const BREATHING_PAUSE = 2
export const MOVED = 4
export const OUT_OF_BED = 5
export const TURNED_OVER = 6

export interface Reading {
  /** Also 3: heartbeat pause. */
  status: number
  heartRate: number
  breathRate: number
}

/** A pseudo-random number from 0 to 1. The same arguments always give the same number. */
export function chance(...given: number[]): number {
  let mixed = 0x9e3779b9
  for (const part of given) {
    mixed = Math.imul(mixed ^ Math.floor(part), 0x85ebca6b)
    mixed = Math.imul(mixed ^ (mixed >>> 13), 0xc2b2ae35)
    mixed ^= mixed >>> 16
  }
  return (mixed >>> 0) / 2 ** 32
}

/** The next time that it is this hour and minute. */
function next(now: number, hour: number, minute: number): number {
  const day = new Date(now)
  day.setHours(hour, minute, 0, 0)
  if (day.getTime() <= now) day.setDate(day.getDate() + 1)
  return day.getTime()
}

const bedtime = (now: number) => next(now, 22, 40)
const morning = (now: number) => next(now, 6, 50)

const day = (now: number): Move[] => [{ at: bedtime(now), place: 'awake' }]

/**
 * The moves of a night from now on: two to four wakings, at most two of them out of bed, and getting up in the morning.
 */
function night(seed: number, now: number, place: Place): Move[] {
  const up = morning(now)
  const moves: Move[] = []
  let at = now
  let drawn = 0
  const draw = (from: number, to: number) => from + chance(seed, now / 1000, ++drawn) * (to - from)
  const go = (to: Place, after: number) => {
    at += after
    moves.push({ at: Math.floor(at), place: to })
  }
  if (place === 'awake') go('asleep', draw(15, 25) * MS_PER_MINUTE)
  const wakings = Math.floor(draw(2, 5))
  const out = Math.floor(draw(0, 3))
  const stretch = (up - at) / (wakings + 1)
  for (let waking = 0; waking < wakings; waking++) {
    go('awake', draw(0.7, 1) * stretch)
    if (waking < out) {
      go('away', draw(0.5, 1) * MS_PER_MINUTE)
      go('awake', draw(3, 6) * MS_PER_MINUTE)
    }
    go('asleep', draw(2, 6) * MS_PER_MINUTE)
  }
  return [...moves.filter((move) => move.at < up), { at: up, place: 'away' }]
}

/** A world that starts at night gets a sleeper who has been in bed since the evening. */
export function newSleeper(seed: number, now: number): Sleeper {
  const inBed = morning(now) < bedtime(now)
  const lastBedtime = bedtime(now - 24 * MS_PER_HOUR)
  if (!inBed) return { seed, moves: [{ at: now, place: 'away' }], turns: [], plan: day(now) }
  const sleeper: Sleeper = { seed, moves: [], turns: [], plan: [{ at: lastBedtime, place: 'awake' }] }
  while (sleeper.plan[0].at <= now) goOn(sleeper)
  return sleeper
}

export const place = ({ moves }: Sleeper) => moves[moves.length - 1].place

/** Makes the next planned move. */
export function goOn(sleeper: Sleeper): Move {
  const move = sleeper.plan.shift() as Move
  sleeper.moves.push(move)
  if (!sleeper.plan.length) plan(sleeper, move)
  return move
}

/** Moves the sleeper by hand, and plans what follows. */
export function move(sleeper: Sleeper, to: Place, now: number) {
  sleeper.moves.push({ at: now, place: to })
  plan(sleeper, { at: now, place: to })
}

/** The sleeper goes on a journey, until somebody moves them by hand. */
export function depart(sleeper: Sleeper, now: number) {
  sleeper.moves.push({ at: now, place: 'away' })
  sleeper.plan = []
}

export const isOnJourney = ({ plan }: Sleeper) => !plan.length

function plan(sleeper: Sleeper, { at, place }: Move) {
  sleeper.plan = place === 'away' ? day(at) : night(sleeper.seed, at, place)
}

/** Deletes the moves before this time. The monitor has stored them in its nights. */
export function forget(sleeper: Sleeper, before: number) {
  const last = sleeper.moves.findLastIndex(({ at }) => at <= before)
  sleeper.moves.splice(0, Math.max(0, last))
  sleeper.turns = sleeper.turns.filter((at) => at >= before)
}

export const placeAt = ({ moves }: Sleeper, at: number): Place =>
  moves.findLast((move) => move.at <= at)?.place ?? 'away'

/** What a monitor measures in the minute that starts at `at`. */
export function minuteReading(sleeper: Sleeper, at: number): Reading {
  const where = placeAt(sleeper, at)
  if (where === 'away') return { status: OUT_OF_BED, heartRate: 0, breathRate: 0 }
  const minute = Math.floor(at / MS_PER_MINUTE)
  const some = chance(sleeper.seed, minute)
  const turned = sleeper.turns.some((turn) => Math.floor(turn / MS_PER_MINUTE) === minute)
  if (where === 'awake') {
    const status = turned ? TURNED_OVER : some > 0.7 ? MOVED : CALM
    return { status, heartRate: Math.floor(63 + some * 12), breathRate: Math.floor(15 + some * 5) }
  }
  // Deep and light sleep follow each other about every ninety minutes.
  const depth = Math.cos((minute / 90) * 2 * Math.PI)
  const asleep = some > 0.95 ? MOVED : some < 0.01 ? BREATHING_PAUSE : CALM
  const status = turned || some > 0.98 ? TURNED_OVER : asleep
  return { status, heartRate: Math.round(55 + 4 * depth + some * 3), breathRate: Math.round(13 + depth + some) }
}

/** What a monitor measures in this second. */
export function liveReading(sleeper: Sleeper, now: number): Reading {
  const reading = minuteReading(sleeper, now)
  if (reading.status === OUT_OF_BED) return reading
  const turns = sleeper.turns.some((turn) => now - turn < 3000)
  const second = now / 1000
  return {
    status: turns ? TURNED_OVER : second % 60 < 5 ? reading.status : CALM,
    heartRate: reading.heartRate + Math.round(chance(sleeper.seed, second)),
    breathRate: reading.breathRate,
  }
}
