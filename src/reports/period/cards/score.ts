/*
 * Makes the card for the sleep score. The figure uses the score of the history and the grade uses
 * the server's comment, so either can be missing without the other.
 */
import { Award } from '@lucide/vue'
import { t } from '../../../i18n'
import { counted, fill, unitOf } from '../../../ui/texts'
import { colours } from '../../levels'
import { type CardMaker, graded } from './card'
import { dotsOf, ofDays, pickPeriodSeries } from './days'

const grades = {
  superb: { word: 'excellent', colour: colours.good },
  good: { word: 'not_bad', colour: colours.low },
  average: { word: 'fair', colour: colours.poor },
  bad: { word: 'bad', colour: colours.bad },
} as const
/**
 * The same for every period instead of fitted to the values, and used for both axis and dots.
 */
const scale = { min: 0, max: 100, step: 20 }

export const score: CardMaker = ({ history }, kind) => {
  const { scoreComment } = history.commentAnalysis
  const values = pickPeriodSeries(history, 'scoreValue')
  // Days without a score are `null` but still count, so only an empty list removes the card.
  if (!values.length) return
  return {
    id: 'score',
    icon: Award,
    title: t('sleep_score'),
    figure: history.score ? fill('best_sleep_Day', history.score) : undefined,
    grade: graded(grades, scoreComment?.evaluate),
    chart: () => ({
      ...ofDays(history, kind, { values, say: (score) => counted(score, 'points') }),
      form: 'line',
      scale,
      unit: unitOf('points'),
      gaps: 'joined',
      marks: dotsOf(values, scale, kind),
    }),
  }
}
