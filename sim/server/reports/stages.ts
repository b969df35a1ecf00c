import { BREATHING_PAUSE, OUT_OF_BED } from '../../sleepers/sleeper'
import { average, type Minutes, measured } from './minutes'

const AWAKE = 0
const LIGHT = 1
const MIDDLE = 2
const DEEP = 3

/**
 * The sleep stage by heart rate: below the resting rate plus so many beats it is this stage. Above all limits the user
 * is awake.
 */
const LIMITS = [
  [1, DEEP],
  [3.5, MIDDLE],
  [10, LIGHT],
]

const FALLS_ASLEEP = 1
const WAKES_UP = 2
const OUT = 4
const PAUSE = 8

/** The upper limit of the lowest fifth of all rates. */
function restingRate(rates: number[]): number {
  const sorted = rates.filter(measured).sort((one, other) => one - other)
  return sorted[Math.floor(sorted.length / 5)] ?? 0
}

/** Without any heart rate it is estimated from the breath rate: four beats for each breath. */
const pulseOf = ({ heartRate, breathRate }: Minutes) =>
  heartRate.some(measured) ? heartRate : breathRate.map((rate) => 4 * rate)

/** From 0 (awake) to 3 (deep sleep). A minute without a rate gets the stage of the one before. */
function stagesOf(minutes: Minutes): number[] {
  const pulse = pulseOf(minutes)
  const resting = restingRate(pulse)
  let stage = AWAKE
  return pulse.map((_, minute) => {
    if (minutes.status[minute] === OUT_OF_BED) return AWAKE
    const around = pulse.slice(Math.max(0, minute - 1), minute + 2).filter(measured)
    if (around.length) stage = LIMITS.find(([above]) => average(around) < resting + above)?.[1] ?? AWAKE
    return stage
  })
}

/** Falling asleep and waking up: the begin of the first and the end of the last five minutes of unbroken sleep. */
function sleepIn(stages: number[]) {
  const sleeps = (_: number, minute: number) =>
    minute + 5 <= stages.length && stages.slice(minute, minute + 5).every((stage) => stage > AWAKE)
  const first = stages.findIndex(sleeps)
  return first < 0 ? { asleep: 0, awake: 0 } : { asleep: first, awake: stages.findLastIndex(sleeps) + 5 }
}

function shares(stages: number[]) {
  const share = (wanted: number) =>
    Math.round((100 * stages.filter((stage) => stage === wanted).length) / stages.length)
  const [light, middle, deep] = [LIGHT, MIDDLE, DEEP].map(share)
  return {
    mdDeepSleepPerc: deep,
    mdRemSleepPerc: middle,
    mdLightSleepPerc: light,
    mdWakeSleepPerc: Math.max(0, 100 - light - middle - deep),
  }
}

/** The sleep stages of a night, and the events of each minute. */
export function sleepCurve(minutes: Minutes) {
  const measuredStages = stagesOf(minutes)
  const { asleep, awake } = sleepIn(measuredStages)
  const stages = measuredStages.map((stage, minute) => (minute >= asleep && minute < awake ? stage : AWAKE))
  const events = minutes.status.map((status, minute) => {
    const isAsleep = minute >= asleep && minute < awake
    const event = status === OUT_OF_BED ? OUT : status === BREATHING_PAUSE && isAsleep ? PAUSE : 0
    if (awake && minute === asleep) return event + FALLS_ASLEEP
    return awake && minute === awake ? event + WAKES_UP : event
  })
  return {
    asleepTime: asleep,
    duration: awake - asleep,
    sleepCurveArray: stages,
    sleepState: [] as number[],
    sleepEventArray: events,
    ...shares(stages),
  }
}

export type SleepCurve = ReturnType<typeof sleepCurve>

/** The part of a list between falling asleep and waking up. */
export const whileAsleep = <T>({ asleepTime, duration }: SleepCurve, list: T[]) =>
  list.slice(asleepTime, asleepTime + duration)
export const isAwake = (stage: number) => stage === AWAKE
export const isPause = (event: number) => (event & PAUSE) > 0
