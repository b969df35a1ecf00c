/*
 * Makes the cards for heart rate and breath rate, which share their layout. Each maker reads its
 * list, picks an average, stops if there is no data, and leaves figure, grade and line chart to
 * `rateCard`. The kind of period sets the colour of a rate that is too high and which dots get
 * numbers.
 */
import { HeartPulse, Wind } from '@lucide/vue'
import type { Component } from 'vue'
import { t } from '../../../i18n'
import type { PeriodHistory } from '../../../platform/server/periodRecords'
import { fill } from '../../../ui/texts'
import type { Card } from '../../cards/card'
import { threeSteps } from '../../charts/scales'
import { colours } from '../../levels'
import { breathRate, heartRate, type Rate, usualPart } from '../../rates'
import type { PeriodKind } from '../kind'
import { type CardMaker, graded } from './card'
import { dotsOf, hasData, ofDays, pickPeriodSeries } from './days'

/** The heart rate or the breath rate of a week or month. */
interface PeriodRate {
  id: string
  icon: Component
  title: string
  rate: Rate
  average?: number
  evaluate?: 'normal' | 'height' | 'low'
  values: (number | null)[]
}

/**
 * The rest pattern collects `id`, `icon` and `title`, which go into the card unchanged.
 */
function rateCard(
  history: PeriodHistory,
  kind: PeriodKind,
  { rate, average, evaluate, values, ...heading }: PeriodRate,
): Card {
  const { unit, usual, step } = rate
  // Made once, because the axis and the dots must use the same scale.
  const scale = threeSteps(values, step)
  const grades = {
    normal: { word: 'normal', colour: colours.good },
    height: { word: 'rate_high', colour: kind.tooFast },
    low: { word: 'rate_low', colour: colours.poor },
  } as const
  return {
    ...heading,
    figure: average === undefined ? undefined : fill('average_value', average + unit),
    grade: graded(grades, evaluate),
    chart: () => ({
      ...ofDays(history, kind, { values, say: (value) => value + unit }),
      form: 'line',
      scale,
      unit,
      band: usual,
      gaps: 'joined',
      marks: dotsOf(values, scale, kind),
    }),
    parts: [usualPart(rate)],
  }
}

export const heart: CardMaker = ({ history }, kind) => {
  const { heartRateComment } = history.commentAnalysis
  const values = pickPeriodSeries(history, 'heartRateValue', 1)
  // `??` chooses between whole objects: if the comment has a `state`, its average is used, and the
  // one of the history is not a fallback for it.
  const { avgHeartRate: average } = heartRateComment?.state ?? history
  // Decided by the average of the history, even if the comment has another one to show. 0 there
  // means no data.
  if (!hasData(values, history.avgHeartRate, 0)) return
  const heading = { id: 'heart', icon: HeartPulse, title: t('heartrate'), rate: heartRate() }
  return rateCard(history, kind, { ...heading, average, evaluate: heartRateComment?.evaluate, values })
}

export const breath: CardMaker = ({ history, userInfo }, kind) => {
  const { breathRateComment } = history.commentAnalysis
  const values = pickPeriodSeries(history, 'breathRateValue', 1)
  const { avgBreathRate: average } = breathRateComment?.state ?? history
  if (!hasData(values, history.avgBreathRate, 0)) return
  // The breath rate is looked up with the user's gender, which may be missing.
  const heading = { id: 'breath', icon: Wind, title: t('breathrate'), rate: breathRate(userInfo?.gender) }
  return rateCard(history, kind, { ...heading, average, evaluate: breathRateComment?.evaluate, values })
}
