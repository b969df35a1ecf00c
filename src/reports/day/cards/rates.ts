/*
 * Makes the cards for heart rate and breath rate, as a pair or not at all. The maker checks both
 * averages, gets the unit, usual range and step of each rate, and passes them to `rateChart` with
 * the rates of the night. Both charts are drawn in the same way and handed to `chartOf` as
 * functions.
 */
import { HeartPulse, Wind } from '@lucide/vue'
import { measured, minutesOf } from '../../../devices/history/night'
import { type TextKey, t } from '../../../i18n'
import type { DetailedNight } from '../../../platform/server/reportRecords'
import { fill } from '../../../ui/texts'
import { chartOf } from '../../cards/card'
import type { ChartDescription } from '../../charts/chart'
import { extremes } from '../../charts/extremes'
import { threeSteps } from '../../charts/scales'
import { gradeOf } from '../../levels'
import { breathRate, heartRate, type Rate, usualPart } from '../../rates'
import type { CardMaker } from './card'

/** Texts for grades that movements also have. In some languages a rate needs other words. */
const words = new Map<string, TextKey>([
  ['to_slow', 'rate_low'],
  ['to_strong', 'rate_high'],
  ['excessive', 'rate_excessive'],
])

function rateChart(night: DetailedNight, rates: number[], { unit, usual, step }: Rate): ChartDescription {
  // One index serves `values`, `labels` and `textAt`, so the measured values have to keep the
  // places of the raw ones. A minute without a value reads as "--", followed by the unit.
  const values = measured(rates)
  const scale = threeSteps(values, step)
  const labels = minutesOf(night, rates)
  return {
    form: 'line',
    labels,
    values,
    scale,
    unit,
    band: usual,
    gaps: 'dashed',
    marks: extremes(values, scale),
    textAt: (minute) => `${labels[minute]}  ${values[minute] ?? '--'}${unit}`,
  }
}

/** Heart rate and breath rate. If one of them is missing, the other isn't reliable. */
export const rates: CardMaker = ({ history, userInfo }) => {
  const { analysis, detail } = history
  // An average that is undefined or NaN also fails the check below, since comparing it with 0
  // gives false. Turned round to `<= 0`, the check would let it through.
  const { avgHeartRate, avgBreathRate, heartLevel, breathLevel } = analysis
  if (!(avgHeartRate > 0 && avgBreathRate > 0)) return []
  const heart = heartRate()
  // Only the breath rate is asked for by gender, and a report without user data passes undefined.
  const breath = breathRate(userInfo?.gender)
  return [
    {
      id: 'heart',
      icon: HeartPulse,
      title: t('heartrate'),
      help: 'heartrate_intro',
      figure: fill('average_value', avgHeartRate + heart.unit),
      grade: gradeOf(heartLevel, words.get(heartLevel)),
      chart: chartOf(detail.heartRate, () => rateChart(history, detail.heartRate, heart)),
      parts: [usualPart(heart)],
    },
    {
      id: 'breath',
      icon: Wind,
      title: t('breathrate'),
      help: 'avgbreath_intro',
      figure: fill('average_value', avgBreathRate + breath.unit),
      grade: gradeOf(breathLevel, words.get(breathLevel)),
      chart: chartOf(detail.breathRate, () => rateChart(history, detail.breathRate, breath)),
      parts: [usualPart(breath)],
    },
  ]
}
