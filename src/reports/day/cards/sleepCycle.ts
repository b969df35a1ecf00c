import { Footprints, MoonStar } from '@lucide/vue'
import { clockOfNight, minutesOf } from '../../../devices/history/night'
import { getDeviceConfig } from '../../../devices/kinds/registry'
import { t } from '../../../i18n'
import type { DailyHistoryEntry, ReportAnalysis } from '../../../platform/server/reportRecords'
import { counted } from '../../../ui/texts'
import type { ChartDescription, Mark } from '../../charts/chart'
import type { CardMaker } from './card'

/** From deep sleep to awake, the order in the chart. */
const stages = [
  { word: 'deep', colour: '#6a6ae8' },
  { word: 'in', colour: '#9d92f0' },
  { word: 'light', colour: '#bccbff' },
  { word: 'wake', colour: '#ffae74' },
] as const
const AWAKE = stages.length - 1

const FALLS_ASLEEP = 1
const WAKES_UP = 2
const OUT_OF_BED = 4

const missesLeaving = ({ summary }: DailyHistoryEntry) => getDeviceConfig(summary.source).report?.missesLeaving

const codesOf = ({ sleepCurveArray, sleepState }: ReportAnalysis) =>
  sleepCurveArray.length ? sleepCurveArray : sleepState

/** The values of the chart. `null` while the bed was empty. */
function heights({ analysis }: DailyHistoryEntry): (number | null)[] {
  const { sleepEventArray } = analysis
  const isAway = (event = 0) => event & OUT_OF_BED && !(event & (FALLS_ASLEEP | WAKES_UP))
  return codesOf(analysis).map((code, minute) => (isAway(sleepEventArray[minute]) ? null : AWAKE - code))
}

/** The times of falling asleep and waking up, above the curve. */
function marks(night: DailyHistoryEntry, values: (number | null)[]): Mark[] {
  const { startTime, inbedTime, asleepTime, duration } = night.analysis
  const clock = clockOfNight(night)
  return [asleepTime, asleepTime + duration].map((minute) => ({
    place: Math.min(minute - inbedTime, values.length - 1),
    height: AWAKE,
    text: clock(startTime + 60 * minute),
    side: 'top',
  }))
}

export function sleepCurve(night: DailyHistoryEntry): ChartDescription {
  const values = heights(night)
  const labels = minutesOf(night, values)
  const words = stages.map(({ word }) => t(word))
  const isBlind = missesLeaving(night)
  const unknown = isBlind ? '--' : t('getting_up')
  return {
    form: 'line',
    labels,
    values,
    scale: { min: 0, max: AWAKE, step: 1 },
    words: { ...words },
    gaps: isBlind ? 'joined' : 'dashed',
    marks: marks(night, values),
    colourOf: (height) => stages[height].colour,
    tell: (minute) => `${labels[minute]}  ${words[values[minute] ?? -1] ?? unknown}`,
  }
}

export const sleepCycle: CardMaker = ({ history }) => {
  const { mdDeepSleepPerc, mdRemSleepPerc, mdLightSleepPerc, mdWakeSleepPerc, outOfBedCount } = history.analysis
  const shares = [mdDeepSleepPerc, mdRemSleepPerc, mdLightSleepPerc, mdWakeSleepPerc]
  if (!codesOf(history.analysis).length && !shares.some(Boolean)) return []
  return [
    {
      id: 'sleepCycle',
      icon: MoonStar,
      title: t('sleep_cycle'),
      help: 'sleep_cycle',
      chart: () => sleepCurve(history),
      parts: stages.map(({ word, colour }, place) => ({ label: t(word), colour, percent: shares[place] })),
      facts: missesLeaving(history)
        ? []
        : [{ label: t('getting_up'), icon: Footprints, value: counted(Math.max(outOfBedCount, 0), 'times') }],
    },
  ]
}
