/*
 * Makes the snoring card, or none for a night that is too short or has no levels. The chart draws
 * the level of each minute, the legend gives the share of each loudness, and the facts add how
 * often and how long the user snored.
 */
import { AudioLines } from '@lucide/vue'
import { minutesOf, THREE_HOURS } from '../../../devices/history/night'
import { type TextKey, t } from '../../../i18n'
import type { DetailedNight } from '../../../platform/server/reportRecords'
import { counted, duration } from '../../../ui/texts'
import { factOf } from '../../cards/card'
import type { ChartDescription } from '../../charts/chart'
import { colours, gradeOf } from '../../levels'
import type { CardMaker } from './card'

/** From silent to loud. Each stands for the levels from its own number to the next. */
const words = ['none', 'low', 'medium', 'high'] as const

function loudness(night: DetailedNight, values: number[]): ChartDescription {
  const labels = minutesOf(night, values)
  // Level 2 reads as "medium", and a level past the list falls back to "high". On the axis the
  // same names stand one key higher, from 1 to 4, since each belongs to the space below its line.
  const names = words.map((word) => t(word))
  return {
    form: 'line',
    labels,
    values,
    scale: { min: 0, max: words.length, step: 1 },
    words: { ...['', ...names] },
    wordsBetweenLines: true,
    textAt: (minute) => `${labels[minute]}  ${names[values[minute]] ?? names[3]}`,
  }
}

export const snoring: CardMaker = ({ history }) => {
  const { analysis, summary } = history
  const { snore_level: levels, snLevel, snore_number, snore_duration } = analysis
  if (!levels.length || summary.recordCount < THREE_HOURS) return []
  // A share of 256 per mille becomes 26 percent. One that is undefined leaves its part out, but 0
  // stays in the legend. Each is rounded by itself, so the sum can miss 100: 335, 335 and 330 give
  // 34, 34 and 33.
  const part = (label: TextKey, colour: string, perMille?: number) =>
    perMille === undefined ? [] : [{ label: t(label), colour, percent: Math.round(perMille / 10) }]
  return [
    {
      id: 'snoring',
      icon: AudioLines,
      title: t('snore_analysis'),
      help: 'snore_analysis',
      grade: gradeOf(snLevel),
      chart: () => loudness(history, levels),
      parts: [
        ...part('high', colours.bad, analysis.snore_high_proportion),
        ...part('medium', colours.poor, analysis.snore_mid_proportion),
        ...part('low', colours.low, analysis.snore_low_proportion),
        ...part('none', colours.good, analysis.snore_non_proportion),
      ],
      facts: [
        ...factOf('snore_times', snore_number, (events) => counted(events, 'how_often')),
        ...factOf('snore_time', snore_duration, duration),
      ],
    },
  ]
}
