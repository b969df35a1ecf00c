/*
 * Makes the card for pauses of the breath, with its gauge, facts and a bar chart of events per
 * hour. `ahiArray` holds three other numbers before the hourly counts, the first of which tells
 * when the counting starts. The chart is described only when the card's `chart` is called.
 */
import { Waves } from '@lucide/vue'
import { clocksOf } from '../../../devices/history/night'
import { decimal, t } from '../../../i18n'
import type { DetailedNight } from '../../../platform/server/reportRecords'
import { MINUTES_PER_HOUR } from '../../../platform/time/units'
import { counted, exactDuration, unitOf } from '../../../ui/texts'
import { chartOf, factOf } from '../../cards/card'
import type { ChartDescription } from '../../charts/chart'
import { halfAndWhole } from '../../charts/scales'
import { ahiLevels, gradeOf } from '../../levels'
import type { CardMaker } from './card'

/** The limits belong to the lower level. */
function colourOf(events: number) {
  // Relies on four levels in rising order. A count equal to `low.from` already has the second
  // colour, but one equal to `poor.from` or `bad.from` keeps the colour below it.
  const [good, low, poor, bad] = ahiLevels
  if (events < low.from) return good.colour
  if (events <= poor.from) return low.colour
  return events <= bad.from ? poor.colour : bad.colour
}

const eventsOf = ({ analysis }: DetailedNight) => analysis.ahiArray.slice(3)

export function eventsPerHour(night: DetailedNight): ChartDescription {
  const [start] = night.analysis.ahiArray
  const events = eventsOf(night)
  // The hour is in the bits above the lowest eight: 22 * 256 + 15 gives 22, so the labels start at
  // 22:00 and the 15 is dropped.
  const labels = clocksOf(night, events, MINUTES_PER_HOUR * (start >> 8), MINUTES_PER_HOUR)
  return {
    form: 'bars',
    labels,
    values: events,
    scale: halfAndWhole(events),
    unit: unitOf('how_often'),
    colourOf,
    textAt: (hour) => {
      // The end is not wrapped at midnight, so the bar of 23:00 reads 23:00~24:00.
      const end = Number(labels[hour].slice(0, 2)) + 1
      const span = `${labels[hour]}~${String(end).padStart(2, '0')}:00`
      return `${t('suspected_apnea')} ${counted(events[hour], 'how_often')}\n${span}`
    },
  }
}

export const apnea: CardMaker = ({ history }) => {
  const { ahIndex, ahiLevel, ahiArray, apneaDuration, ahiMaxDur, osaCnt, csaCnt } = history.analysis
  // Either a level or a list is enough for a card, and its other parts may be absent.
  if (!ahiLevel && !ahiArray.length) return []
  const times = (events: number) => counted(events, 'how_often')
  return [
    {
      id: 'apnea',
      icon: Waves,
      title: t('apnea_index'),
      help: 'ahi',
      figure: ahIndex === undefined ? undefined : `${t('mean_ahi')} ${decimal(ahIndex)} ${t('events_per_hour')}`,
      grade: gradeOf(ahiLevel),
      gauge: { ahi: ahIndex },
      explainsTap: true,
      chart: chartOf(eventsOf(history), () => eventsPerHour(history)),
      facts: [
        ...factOf('cumulative_duration_apnea', apneaDuration, exactDuration),
        ...factOf('longest_duration_apnea', ahiMaxDur, exactDuration),
        ...factOf('hypopnea_episodes', osaCnt, times),
        ...factOf('cumulative_central_apnea', csaCnt, times),
      ],
    },
  ]
}
