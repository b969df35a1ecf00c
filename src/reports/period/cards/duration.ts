/*
 * Makes the card for the time asleep. Bars and scale use hours, the text of a day goes back to
 * minutes, and figure and grade depend on the server's comment.
 */
import { BedDouble } from '@lucide/vue'
import { t } from '../../../i18n'
import { fill, duration as inWords, wordFor } from '../../../ui/texts'
import { fiveSteps } from '../../charts/scales'
import { colours } from '../../levels'
import { type CardMaker, graded } from './card'
import { ofDays, pickPeriodSeries } from './days'

const grades = {
  lack: { word: 'lack_of', colour: colours.poor },
  sufficient: { word: 'adequate', colour: colours.good },
  excess: { word: 'excessive', colour: colours.poor },
} as const

export const duration: CardMaker = ({ history }, kind) => {
  const { evaluate, state } = history.commentAnalysis.sleepTimeComment ?? {}
  // 0 minutes count as no value. `minutes &&` keeps `null` as it is, since `null / 60` would be 0.
  // For example, 450 becomes 7.5.
  const hours = pickPeriodSeries(history, 'sleepTimeValue', 1).map((minutes) => minutes && minutes / 60)
  if (!hours.length) return
  return {
    id: 'duration',
    icon: BedDouble,
    title: t('duration_sleep_tital'),
    help: 'sleep_duration',
    figure:
      state &&
      fill('duration_of_sleep', inWords(state.avgVal), state.lackSleep + wordFor(state.lackSleep, 'short_days')),
    grade: graded(grades, evaluate),
    // Rounding removes the small error that dividing by 60 and multiplying again can leave.
    chart: () => ({
      ...ofDays(history, kind, { values: hours, say: (asleep) => inWords(Math.round(60 * asleep)) }),
      form: 'bars',
      scale: fiveSteps(hours),
      unit: t('duration_hours'),
    }),
  }
}
