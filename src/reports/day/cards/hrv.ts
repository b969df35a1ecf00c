/*
 * Makes the card for heart rate variability with its chart, stress level and usual values. An
 * undefined value leaves its part out, while 255 means that the monitor could not tell and is
 * shown as a text. The list for the chart is separate from the average that decides whether there
 * is a card.
 */
import { Activity } from '@lucide/vue'
import { clocksOf, measured } from '../../../devices/history/night'
import { type TextKey, t } from '../../../i18n'
import type { DetailedNight, ReportAnalysis } from '../../../platform/server/reportRecords'
import { fill } from '../../../ui/texts'
import { chartOf, type Fact } from '../../cards/card'
import type { ChartDescription } from '../../charts/chart'
import { extremes } from '../../charts/extremes'
import { gradeOf, stressLevel } from '../../levels'
import type { CardMaker } from './card'

const INVALID = 255
const STEP = 5
const unit = 'ms'

function stressFact({ hrvStress }: ReportAnalysis): Fact[] {
  if (hrvStress === undefined) return []
  const { name, colour } = stressLevel(hrvStress)
  return [{ label: t('pressure_state'), value: t(name), colour, help: 'state_stress' }]
}

/** An average or a range of the last nights. There is none with too few nights. */
function usual(label: TextKey, ...values: (number | undefined)[]): Fact[] {
  if (values.includes(undefined)) return []
  // One invalid value is enough, so a range never shows 255 as an end.
  if (values.includes(INVALID)) return [{ label: t(label), value: t('insufficient_data'), help: 'insufficient_data' }]
  return [{ label: t(label), value: values.join('~') + unit }]
}

export function variability(night: DetailedNight): ChartDescription {
  const { hrvArray, hrvStart, hrvEnd } = night.analysis
  const values = measured(hrvArray)
  // 0 may also mean midnight, but not for both.
  const labels = hrvStart === hrvEnd ? values.map(() => '') : clocksOf(night, values, hrvStart, STEP)
  // A gap counts as 0 and pulls the scale down to it: 40, null and 44 give 0 to 50 with a step of
  // 10.
  const heights = values.map((value) => value ?? 0)
  const min = Math.floor(Math.min(...heights) / 10) * 10
  // Keeps at least ten between the ends, since equal ends would make the step 0.
  const max = Math.max(Math.ceil(Math.max(...heights) / 10) * 10, min + 10)
  const scale = { min, max, step: (max - min) / 5 }
  return {
    form: 'line',
    labels,
    values,
    scale,
    unit: t('hrv_distribution'),
    gaps: 'joined',
    marks: extremes(values, scale),
    textAt: (point) => `${labels[point]}  ${values[point] ?? '--'}${unit}`,
  }
}

export const hrv: CardMaker = ({ history }) => {
  const { analysis } = history
  const { hrvRmssd, hrvLevel, hrvRmssdMean, hrvRmssdMin, hrvRmssdMax } = analysis
  // Leaves the card out for 0 as well as for undefined, but 255 passes and gets its text in the
  // figure.
  if (!hrvRmssd) return []
  return [
    {
      id: 'hrv',
      icon: Activity,
      title: t('hrv'),
      help: 'heart_rate_variability',
      figure: `HRV ${fill('average_value', hrvRmssd === INVALID ? t('invalid_value') : hrvRmssd + unit)}`,
      grade: gradeOf(hrvLevel, hrvLevel === 'baseline_bad' ? 'variability_bad' : undefined),
      chart: chartOf(analysis.hrvArray, () => variability(history)),
      facts: [
        ...stressFact(analysis),
        ...usual('mean_30HRV', hrvRmssdMean),
        ...usual('HRV_baseline_range', hrvRmssdMin, hrvRmssdMax),
      ],
    },
  ]
}
