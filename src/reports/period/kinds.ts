/*
 * Describes weeks and months in one shape, so that code such as `timeAfter` can take either
 * without asking which it is. A title is the text from `lastPeriod` if there is one, otherwise the
 * dates themselves.
 */
import { dateTitle, isNumeric, monthTitle } from '../../devices/history/nightDate'
import { lastPeriod } from '../../devices/history/periodDate'
import { dateFormat } from '../../platform/time/dateFormat'
import { daysAfter, stringToDate } from '../../platform/time/spans'
import { monthFrom } from '../dates/month'
import { colours } from '../levels'
import type { PeriodKind } from './kind'
import MonthPicker from './MonthPicker.vue'
import WeekPicker from './WeekPicker.vue'

/** "Mar.04 - Mar.10,2024", or "2024/03/04 - 03/10" in languages with numeric months. */
function rangeOf(monday: Date) {
  const [first, last] = [monday, daysAfter(monday, 6)].map((day) => dateTitle(dateFormat(day, 'yyyy-MM-dd')))
  // The year stands once: `slice(5)` cuts "2024/" from the last day, `slice(0, -5)` cuts ",2024"
  // from the first. Over New Year one year is therefore left out, as in "Dec.29 - Jan.04,2026".
  return isNumeric() ? `${first} - ${last.slice(5)}` : `${first.slice(0, -5)} - ${last}`
}

const week: PeriodKind = {
  name: 'week',
  title({ startTime }) {
    const monday = stringToDate(startTime)
    return lastPeriod('week', monday) ?? rangeOf(monday)
  },
  picker: WeekPicker,
  next: (monday) => daysAfter(monday, 7),
  numbers: 'all',
  labelEvery: 1,
  timeEvery: 360,
  tooFast: colours.poor,
}

const month: PeriodKind = {
  name: 'month',
  title: ({ startTime }) => lastPeriod('month', stringToDate(startTime)) ?? monthTitle(startTime),
  picker: MonthPicker,
  next: (first) => monthFrom(first, 1),
  numbers: 'extremes',
  labelEvery: 2,
  timeEvery: 480,
  tooFast: colours.low,
}

export const kinds = { week, month }
