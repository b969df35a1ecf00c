import { HeartPulse, Wind } from '@lucide/vue'
import { measured, minutesOf } from '../../../devices/history/night'
import { t } from '../../../i18n'
import type { DailyHistoryEntry, DailyReport } from '../../../platform/server/reportRecords'
import { fill } from '../../../ui/texts'
import type { ChartDescription } from '../../charts/chart'
import { extremes } from '../../charts/extremes'
import { gradeOf, usualRange } from '../../levels'
import type { CardMaker } from './card'

const MAN = 1

interface Rate {
  unit: string
  usual: [low: number, high: number]
  /** The scale has three steps, more only for those who need them. */
  step: number
}

function rateChart(night: DailyHistoryEntry, rates: number[], { unit, usual, step }: Rate): ChartDescription {
  const values = measured(rates)
  const top = Math.max(3 * step, ...values.map((value) => value ?? 0))
  const scale = { min: 0, max: Math.ceil(top / step) * step, step }
  const labels = minutesOf(night, rates)
  return {
    form: 'line',
    labels,
    values,
    scale,
    band: usual,
    gaps: 'dashed',
    marks: extremes(values, scale),
    tell: (minute) => `${labels[minute]}  ${values[minute] ?? '--'}${unit}`,
  }
}

const legend = ({ usual, unit }: Rate) => [{ label: `${t('normal')} ${usual.join('~')}${unit}`, colour: usualRange }]

const breathRange = ({ userInfo }: DailyReport): Rate['usual'] => (userInfo?.gender === MAN ? [10, 20] : [12, 22])

/** Heart and breath: a monitor that lost one of them had no hold of the other. */
export const rates: CardMaker = (report) => {
  const { history } = report
  const { avgHeartRate, avgBreathRate, heartLevel, breathLevel } = history.analysis
  if (!(avgHeartRate > 0 && avgBreathRate > 0)) return []
  const heart: Rate = { unit: t('heartrate_unit'), usual: [45, 100], step: 50 }
  const breath: Rate = { unit: t('breathrate_unit'), usual: breathRange(report), step: 10 }
  return [
    {
      id: 'heart',
      icon: HeartPulse,
      title: t('heartrate'),
      help: 'heartrate_intro',
      figure: fill('average_value', avgHeartRate + heart.unit),
      grade: gradeOf(heartLevel),
      chart: () => rateChart(history, history.detail.heartRate, heart),
      parts: legend(heart),
    },
    {
      id: 'breath',
      icon: Wind,
      title: t('breathrate'),
      help: 'avgbreath_intro',
      figure: fill('average_value', avgBreathRate + breath.unit),
      grade: gradeOf(breathLevel),
      chart: () => rateChart(history, history.detail.breathRate, breath),
      parts: legend(breath),
    },
  ]
}
