/*
 * Turns the heart rates of the sleeping time into one variability figure with its grades, plus the
 * five-minute curve behind it.
 */
import { MINUTES_PER_DAY } from '../../units'
import { grade } from './grade'
import { average, type Minutes, measured } from './minutes'
import type { SleepCurve } from './stages'

const STEP = 5
export const INVALID = 255

/** A simple model: the slower the heart beats, the higher is its variability. */
const variability = (heartRate: number) => Math.max(5, 100 - heartRate)

/** Heart rate variability every five minutes, from falling asleep to waking up. */
export function heartRateVariability(curve: SleepCurve, { heartRate }: Minutes, begin: number) {
  const { asleepTime, duration } = curve
  // The filter counts from the moment of falling asleep, and the minute of waking up is included:
  // a duration of 12 gives samples at 0, 5 and 10.
  const points = heartRate.slice(asleepTime, asleepTime + duration + 1).filter((_, minute) => minute % STEP === 0)
  const hrvArray = points.map((rate) => (measured(rate) ? variability(rate) : 0))
  const known = hrvArray.filter((value) => value > 0)
  // At least half of the samples must be measured. With no samples 0 >= 0 holds, so the result is
  // 0 and not INVALID.
  const isSound = known.length * 2 >= hrvArray.length
  const hrvRmssd = Math.round(average(known))
  const grades = {
    hrvRmssd,
    hrvLevel: grade(hrvRmssd, { 0: 'baseline_bad', 20: 'baseline_levels', 30: 'normal', 55: 'excellent' }),
    hrvStress: grade(hrvRmssd, { 0: 0, 20: 1, 30: 2, 50: 3 }),
  }
  return {
    ...(isSound ? grades : { hrvRmssd: INVALID, hrvLevel: '', hrvStress: INVALID }),
    hrvArray,
    hrvStart: (begin + asleepTime) % MINUTES_PER_DAY,
    hrvEnd: (begin + asleepTime + STEP * (points.length - 1)) % MINUTES_PER_DAY,
  }
}
