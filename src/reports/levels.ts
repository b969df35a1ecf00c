import { t, unchecked } from '../i18n'
import type { Grade } from './cards/card'

/**
 * The colours for good and bad values in all reports, and a neutral one. Words and figures tell the same, for
 * colour-blind users.
 */
export const colours = {
  good: '#1dc07f',
  fair: '#37b1dd',
  low: '#ffc255',
  poor: '#ff9055',
  bad: '#f55858',
  neutral: '#8982d6',
}

/** The band for the normal range in a chart, from its left to its right end, and its dot in the legend. */
export const usualRangeColours = ['#7278be33', '#8d72ad33']
export const usualDot = '#7278be99'

/** For data in the background, and the dot in the legend for the data before it. */
export const faint = `${colours.neutral}33`
export const frontDot = '#687bf4'

/** Days without a night. */
export const unrecorded = { name: 'unrecorded', colour: '#33333399' } as const

/** The levels of a score. Each begins at `from`. */
const scoreLevels = [
  { from: 90, name: 'superb', colour: colours.good },
  { from: 75, name: 'score_good', colour: colours.fair },
  { from: 60, name: 'general', colour: colours.poor },
] as const
const lowest = { from: 0, name: 'bad', colour: colours.bad } as const

export type ScoreLevel = (typeof allLevels)[number]
export const allLevels = [...scoreLevels, lowest]
export const scoreLevel = (score: number): ScoreLevel => scoreLevels.find(({ from }) => score >= from) ?? lowest

/** The levels of breathing events per hour. */
export const ahiLevels = [
  { from: 0, name: 'no_risk', colour: colours.good },
  { from: 5, name: 'low_risk', colour: colours.low },
  { from: 15, name: 'medium_risk', colour: colours.poor },
  { from: 30, name: 'high_risk', colour: colours.bad },
] as const

/** The stress levels by the server's codes. */
export const stressLevels = [
  { name: 'stress', colour: colours.bad },
  { name: 'little_pressure', colour: colours.poor },
  { name: 'stable_condition', colour: colours.fair },
  { name: 'robust_energy', colour: colours.good },
] as const
export const unknownStress = { name: 'invalid_value', colour: colours.neutral } as const
const UNKNOWN = 255
export const stressLevel = (code = UNKNOWN) =>
  code === UNKNOWN ? unknownStress : (stressLevels[code] ?? stressLevels[3])

/** The server's grades are keys of the catalogue. */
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
const tooDark = [colours.bad, colours.neutral]
/** The colour for a text on a card. Where it couldn't be read, the text keeps its own. */
export const inkOf = (colour = '') => (tooDark.includes(colour) ? undefined : colour)

/** `text`: another key, for a grade whose own text doesn't fit everywhere. */
export const gradeOf = (grade: string, text = unchecked(grade)): Grade | undefined =>
  grade ? { text: t(text), colour: gradeColours[grade] } : undefined
