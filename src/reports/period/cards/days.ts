import { dateTitle } from '../../../devices/history/nightDate'
import type { PeriodHistory } from '../../../platform/server/periodRecords'
import { dateFormat } from '../../../platform/time/dateFormat'
import { daysAfter, stringToDate } from '../../../platform/time/spans'
import type { ChartDescription, Mark } from '../../charts/chart'
import { extremes } from '../../charts/extremes'
import type { PeriodKind } from '../kind'

type Values = ChartDescription['values']

type SeriesName = {
  [Name in keyof PeriodHistory]-?: PeriodHistory[Name] extends number[] ? Name : never
}[keyof PeriodHistory]

/** One value for each day. Lists mark days without a value in different ways: here everything below `least`. */
export const pickPeriodSeries = (period: PeriodHistory, name: SeriesName, least = 0): Values =>
  (period[name] as number[]).map((value) => (value < least ? null : value))

/** Whether a period has data for a subject. `none` is the average without data. The average may also be missing. */
export const hasData = (values: Values, average: number | undefined, none: number) =>
  average === undefined ? values.some((value) => value !== null) : average > none && values.length > 0

/** For lists in which 0 may also mean that there was no night. */
export const ofNights = (period: PeriodHistory, name: SeriesName): Values =>
  pickPeriodSeries(period, name).map((value, day) => ((period.scoreValue[day] ?? 0) < 0 ? null : value))

/** Converts "22:50" to minutes since midnight. */
export const clockTextsToMinutes = (texts: string[]): Values =>
  texts.map((text) => {
    const [, hours, minutes] = /^(\d+):(\d+)/.exec(text)?.map(Number) ?? []
    return hours === undefined ? null : 60 * hours + minutes
  })

/** A list of values with the function that formats them. */
export interface Line {
  /** For charts with two lists. */
  name?: string
  values: Values
  say: (value: number, day: number) => string
}

/** The common part of all charts of days. A second list is drawn faintly behind the first. */
export function ofDays(period: PeriodHistory, { labelEvery }: PeriodKind, line: Line, behind?: Line) {
  const lines = behind ? [behind, line] : [line]
  const say =
    (day: number) =>
    ({ name, values, say }: Line) =>
      [name, values[day] == null ? '--' : say(values[day], day)].filter(Boolean).join(' ')
  return {
    labels: line.values.map((_, day) => period.xAxisValue[day] ?? ''),
    labelEvery,
    values: line.values,
    behind: behind?.values,
    textAt(day: number) {
      const date = dateTitle(dateFormat(daysAfter(stringToDate(period.startTime), day), 'yyyy-MM-dd'))
      const isKnown = lines.some(({ values }) => values[day] != null)
      return `${date}  ${isKnown ? lines.map(say(day)).join('\n') : '--'}`
    },
  }
}

const marksOf = (values: Values, mark: (value: number, place: number) => Omit<Mark, 'place' | 'height'>): Mark[] =>
  values.flatMap((height, place) => (height === null ? [] : [{ place, height, ...mark(height, place) }]))

/** A dot for each day. In a week each has its number, in a month only the highest and the lowest. */
export function dotsOf(values: Values, scale: ChartDescription['scale'], { numbers }: PeriodKind): Mark[] {
  if (numbers === 'all') return marksOf(values, (value) => ({ text: String(value), side: 'top' }))
  return [...marksOf(values, () => ({ text: '', side: 'top' })), ...extremes(values, scale)]
}

/** Two dots for each day. In a week their numbers are on different sides. If both are the same only one is shown. */
export function dotsOfTwo(line: Line, behind: Line, { numbers }: PeriodKind): Mark[] {
  const beside = (other: Values, isFaint: boolean) => (value: number, day: number) => {
    const otherValue = other[day] ?? -1
    const isReported = numbers === 'all' && !(isFaint && value === otherValue)
    const text = isReported ? line.say(value, day) : ''
    return { text, side: value < otherValue ? 'bottom' : 'top', isFaint } as const
  }
  return [...marksOf(behind.values, beside(line.values, true)), ...marksOf(line.values, beside(behind.values, false))]
}
