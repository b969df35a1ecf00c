import { t } from '../i18n'
import type { Grade } from './cards/card'

/** Colours that tell good from bad, the same in all reports, and one that says neither. */
export const colours = {
  good: '#1dc07f',
  fair: '#37b1dd',
  low: '#ffc255',
  poor: '#ff9055',
  bad: '#f55858',
  neutral: '#8982d6',
}

/** Behind a line that should stay within. */
export const usualRange = `${colours.good}33`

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
