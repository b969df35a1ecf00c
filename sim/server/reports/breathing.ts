import { chance } from '../../sleepers/sleeper'
import { MINUTES_PER_HOUR } from '../../units'
import { grade } from './grade'
import { sum } from './minutes'
import { isPause, type SleepCurve } from './stages'

/** Hour and minute in one number: 256 * hour + minute. */
const packed = (minuteOfDay: number) =>
  256 * (Math.floor(minuteOfDay / MINUTES_PER_HOUR) % 24) + (minuteOfDay % MINUTES_PER_HOUR)

/** The length of the breathing pause in this minute, in seconds. */
const pauseLength = (minute: number) => 10 + Math.floor(25 * chance(minute))

/** The breathing pauses of a night. `begin` is the minute of the day at which the night began. */
export function breathingPauses({ sleepEventArray, duration }: SleepCurve, begin: number) {
  const length = sleepEventArray.length
  const pauses = sleepEventArray.flatMap((event, minute) => (isPause(event) ? minute : []))
  const hourOf = (minute: number) => Math.floor((begin + minute) / MINUTES_PER_HOUR)
  const hours = Array.from({ length: hourOf(length - 1) - hourOf(0) + 1 }, (_, hour) => hourOf(0) + hour)
  const perHour = hours.map((hour) => pauses.filter((minute) => hourOf(minute) === hour).length)
  const lengths = pauses.map(pauseLength)
  const ahIndex = duration ? Math.round((600 * pauses.length) / duration) / 10 : 0
  const central = Math.floor(pauses.length * 0.3)
  return {
    ahIndex,
    ahiLevel: grade(ahIndex, { 0: 'no_risk', 5: 'low_risk', 15: 'medium_risk', 30: 'high_risk' }),
    ahiArray: [packed(begin), packed(begin + length), Math.ceil(length / MINUTES_PER_HOUR), ...perHour],
    apneaDuration: sum(lengths),
    ahiMaxDur: Math.max(0, ...lengths),
    osaCnt: pauses.length - central,
    csaCnt: central,
  }
}
