import { t } from '../i18n'
import type { Grade } from './cards/card'

/**
 * Colours that tell good from bad, the same in all reports, and one that says neither. Good is light and bad is dark, so that
 * people who see no difference between green and red tell them apart.
 */
export const colours = {
  good: '#5fe3ad',
  fair: '#37b1dd',
  low: '#ffc255',
  poor: '#ff9055',
  bad: '#e0405f',
  neutral: '#8982d6',
}

/** Behind a line that should stay within: a wide band, and the small dot that explains it. */
export const usualRange = `${colours.good}33`
export const usualDot = `${colours.good}99`

/** What stands behind something else. */
export const faint = `${colours.neutral}80`

/** Days without a night. */
export const unrecorded = { name: 'unrecorded', colour: '#ffffff40' }

/** What a score counts as; each level begins at its score. */
const scoreLevels = [
  { from: 90, name: 'superb', colour: colours.good },
  { from: 75, name: 'good', colour: colours.fair },
  { from: 60, name: 'general', colour: colours.poor },
]
const lowest = { from: 0, name: 'bad', colour: colours.bad }

export type ScoreLevel = typeof lowest
export const allLevels = [...scoreLevels, lowest]
export const scoreLevel = (score: number): ScoreLevel => scoreLevels.find(({ from }) => score >= from) ?? lowest

/** Breathing events an hour, and what they mean. */
export const ahiLevels = [
  { from: 0, name: 'no_risk', colour: colours.good },
  { from: 5, name: 'low_risk', colour: colours.low },
  { from: 15, name: 'medium_risk', colour: colours.poor },
  { from: 30, name: 'high_risk', colour: colours.bad },
]

/** What the variability of the heart rate says of the body, by the server's number. */
export const stressLevels = [
  { name: 'stress', colour: colours.bad },
  { name: 'little_pressure', colour: colours.poor },
  { name: 'stable_condition', colour: colours.fair },
  { name: 'robust_energy', colour: colours.good },
]
export const unknownStress = { name: 'invalid_value', colour: colours.neutral }
const UNKNOWN = 255
export const stressLevel = (code: number) =>
  code === UNKNOWN ? unknownStress : (stressLevels[code] ?? stressLevels[3])

/** The server grades in words of our catalogue. */
const gradeColours: Record<string, string | undefined> = {
  no_risk: colours.good,
  low_risk: colours.low,
  medium_risk: colours.poor,
  high_risk: colours.bad,
  normal: colours.good,
  to_slow: colours.low,
  to_strong: colours.bad,
  excessive: colours.bad,
  none: colours.good,
  minimal: colours.good,
  mild_a: colours.low,
  moderate_a: colours.bad,
  severe_a: colours.bad,
  excellent: colours.good,
  baseline_levels: colours.bad,
  baseline_bad: colours.bad,
}
export const gradeOf = (word: string): Grade | undefined =>
  word ? { text: t(word), colour: gradeColours[word] } : undefined
