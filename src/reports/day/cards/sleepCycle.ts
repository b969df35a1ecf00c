import { Footprints, MoonStar } from '@lucide/vue'
import { minuteClock, minutesOf, sleepOf } from '../../../devices/history/night'
import { getDeviceConfig } from '../../../devices/kinds/registry'
import { t } from '../../../i18n'
import type { DetailedNight, ReportAnalysis } from '../../../platform/server/reportRecords'
import { counted } from '../../../ui/texts'
import { chartOf, factOf } from '../../cards/card'
import type { ChartDescription, Mark } from '../../charts/chart'
import type { CardMaker } from './card'

/** From deep sleep to awake, the order in the chart. The colours are too similar for a legend. */
const stages = [
  { word: 'deep', colour: '#8d72ad' },
  { word: 'stage_middle', colour: '#7572ad' },
  { word: 'stage_light', colour: '#7078be' },
  { word: 'stage_awake', colour: '#7278be' },
] as const
const AWAKE = stages.length - 1

const FALLS_ASLEEP = 1
const WAKES_UP = 2
const OUT_OF_BED = 4

const missesLeaving = ({ summary }: DetailedNight) => getDeviceConfig(summary.source).report?.missesLeaving

const codesOf = ({ sleepCurveArray, sleepState }: ReportAnalysis) =>
  sleepCurveArray.length ? sleepCurveArray : sleepState

/** The values of the chart, with awake at the top. The server's codes begin with it. `null` while the bed was empty. */
function heights({ analysis }: DetailedNight): (number | null)[] {
  const { sleepEventArray } = analysis
  const isAway = (event = 0) => event & OUT_OF_BED && !(event & (FALLS_ASLEEP | WAKES_UP))
  return codesOf(analysis).map((code, minute) => (isAway(sleepEventArray[minute]) ? null : AWAKE - code))
}

/** The times of falling asleep and waking up, above the curve. It may end before the user wakes up. */
function marks(night: DetailedNight, { length }: unknown[]): Mark[] {
  const { asleep, up } = sleepOf(night)
  const clock = minuteClock(night)
  return [asleep, up].flatMap((minute = Number.NaN) => {
    const place = minute - night.analysis.inbedTime
    const mark = { height: AWAKE, text: clock(minute), side: 'top' } as const
    // Who wakes up at the end does it after the last minute.
    return place >= 0 && place <= length ? [{ ...mark, place: Math.min(place, length - 1) }] : []
  })
}

export function sleepCurve(night: DetailedNight): ChartDescription {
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
    textAt: (minute) => `${labels[minute]}  ${words[values[minute] ?? -1] ?? unknown}`,
  }
}

export const sleepCycle: CardMaker = ({ history }) => {
  const { mdDeepSleepPerc, mdRemSleepPerc, mdLightSleepPerc, mdWakeSleepPerc, outOfBedCount } = history.analysis
  const shares = [mdDeepSleepPerc, mdRemSleepPerc, mdLightSleepPerc, mdWakeSleepPerc]
  const parts = stages.map(({ word }, place) => ({ label: t(word), percent: shares[place] }))
  if (!codesOf(history.analysis).length && !shares.some(Boolean)) return []
  const leavings = missesLeaving(history) ? undefined : outOfBedCount
  return [
    {
      id: 'sleepCycle',
      icon: MoonStar,
      title: t('sleep_cycle'),
      help: 'sleep_cycle',
      fixed: true,
      explainsTap: true,
      chart: chartOf(codesOf(history.analysis), () => sleepCurve(history)),
      parts: parts.filter(({ percent }) => percent !== undefined),
      facts: factOf('left_bed', leavings, (times) => counted(Math.max(times, 0), 'how_often'), Footprints),
    },
  ]
}
