import { average, BREATHING_PAUSE, type Minutes, measured, OUT_OF_BED } from './minutes'

const AWAKE = 0
const LIGHT = 1
const MIDDLE = 2
const DEEP = 3

/** So many beats above the calmest hours: who lies awake has more than any sleeper. */
const LIMITS = [
  [1, DEEP],
  [3.5, MIDDLE],
  [10, LIGHT],
]

const FALLS_ASLEEP = 1
const WAKES_UP = 2
const OUT = 4
const PAUSE = 8

/** The rate of the calmest fifth. */
function restingRate(rates: number[]): number {
  const sorted = rates.filter(measured).sort((one, other) => one - other)
  return sorted[Math.floor(sorted.length / 5)] ?? 0
}

/** Who has no heart rate at all is known by the breath: four beats go with each. */
const pulseOf = ({ heartRate, breathRate }: Minutes) =>
  heartRate.some(measured) ? heartRate : breathRate.map((rate) => 4 * rate)

/** 0 awake to 3 deep asleep. A minute without a rate goes on like the one before. */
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

/** From the first to the last five minutes of sleep in a row. */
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

/** When somebody slept and how deeply, with what happened in each minute. */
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

/** What happened between falling asleep and waking up. */
export const whileAsleep = <T>({ asleepTime, duration }: SleepCurve, list: T[]) =>
  list.slice(asleepTime, asleepTime + duration)
export const isAwake = (stage: number) => stage === AWAKE
export const isPause = (event: number) => (event & PAUSE) > 0
