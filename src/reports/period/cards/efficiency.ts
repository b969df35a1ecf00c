/*
 * Combines two percentages of each day in one bar chart, deep sleep in front and sleep efficiency
 * faintly behind. Figure and grade need the `state` of the server's comment; without it the chart
 * remains.
 */
import { Gauge } from '@lucide/vue'
import { t } from '../../../i18n'
import { fiveSteps } from '../../charts/scales'
import { colours, faint, frontDot } from '../../levels'
import type { CardMaker } from './card'
import { ofDays, pickPeriodSeries } from './days'

/**
 * The limits belong to the better word: 85 is good, 84 is fair, and 74 is low.
 */
function wordFor(percent: number) {
  if (percent >= 85) return 'quality_good'
  return percent >= 75 ? 'quality_fair' : 'quality_low'
}

/** The share of sleep in the time in bed, and the share of deep sleep. */
export const efficiency: CardMaker = ({ history }, kind) => {
  const { evaluate, state } = history.commentAnalysis.sleepEfficiencyComment ?? {}
  const say = (percent: number) => `${percent}%`
  const efficient = {
    name: t('sleep_efficiency'),
    values: pickPeriodSeries(history, 'sleepPercentageValue', 1),
    say,
  }
  const deep = { name: t('deep_sleep'), values: pickPeriodSeries(history, 'deepsleepPercentageValue', 1), say }
  if (!efficient.values.length || !deep.values.length) return
  // The colour follows the server's grade, while the word follows the average. Without a grade the
  // colour is the good one.
  const colour = evaluate === 'bad' ? colours.poor : colours.good
  return {
    id: 'efficiency',
    icon: Gauge,
    title: t('sleep_effectiveness'),
    help: 'sleep_efficiency',
    figure:
      state && `${t('avg_sleep_efficiency')} ${state.avgEfficiency}%，${t('avg_deep_sleep')} ${state.avgDeepSleep}%`,
    grade: state && { text: t(wordFor(state.avgEfficiency)), colour },
    // `ofDays` draws its last argument behind the one before it, which matches the colours in
    // `parts`.
    chart: () => ({
      ...ofDays(history, kind, deep, efficient),
      form: 'bars',
      scale: fiveSteps(efficient.values),
      unit: t('humidity_unit'),
    }),
    parts: [
      { label: deep.name, colour: frontDot },
      { label: efficient.name, colour: faint },
    ],
  }
}
