/*
 * Counts the minutes with snoring, grades that count, and splits the night by loudness in parts
 * per thousand.
 */
import { grade } from './grade'

/** The summary of a night's snoring. `levels`: the loudness of each minute, 0 to 4. */
export function snoring(levels: number[]) {
  // An empty list gives 0 / 0, and `|| 0` turns the NaN into 0.
  const perMille = (fits: (level: number) => boolean) =>
    Math.round((1000 * levels.filter(fits).length) / levels.length) || 0
  const minutes = levels.filter((level) => level > 0).length
  const high = perMille((level) => level >= 3)
  const middle = perMille((level) => level === 2)
  const low = perMille((level) => level === 1)
  // The silent part is the remainder, so the four add up to 1000: levels 4, 2 and 0 give 333, 333,
  // 0 and 334.
  return {
    snore_level: levels,
    snLevel: grade(minutes, { 0: 'none', 1: 'minimal', 15: 'mild_a', 60: 'moderate_a', 120: 'severe_a' }),
    snore_number: minutes,
    snore_duration: minutes,
    snore_high_proportion: high,
    snore_mid_proportion: middle,
    snore_low_proportion: low,
    snore_non_proportion: 1000 - high - middle - low,
  }
}
