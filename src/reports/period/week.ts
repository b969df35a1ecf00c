/*
 * Describes the week as a kind of period, titled by `lastPeriod` or else by its first and last
 * day.
 */
import { dateTitle, isNumeric } from '../../devices/history/nightDate'
import { lastPeriod } from '../../devices/history/periodDate'
import { dateFormat } from '../../platform/time/dateFormat'
import { daysAfter, stringToDate } from '../../platform/time/spans'
import { colours } from '../levels'
import type { PeriodKind } from './kind'
import WeekPicker from './WeekPicker.vue'

/** "Mar.04 - Mar.10,2024", or "2024/03/04 - 03/10" in languages with numeric months. */
function range(monday: Date) {
  // Six days after Monday is Sunday, the last day that still belongs to the week.
  const [first, last] = [monday, daysAfter(monday, 6)].map((day) => dateTitle(dateFormat(day, 'yyyy-MM-dd')))
  return isNumeric() ? `${first} - ${last.slice(5)}` : `${first.slice(0, -5)} - ${last}`
}

export const week: PeriodKind = {
  name: 'week',
  title({ startTime }) {
    const monday = stringToDate(startTime)
    return lastPeriod('week', monday) ?? range(monday)
  },
  picker: WeekPicker,
  // Seven days lead to the next Monday: from 2025-12-29 to 2026-01-05.
  next: (monday) => daysAfter(monday, 7),
  numbers: 'all',
  labelEvery: 1,
  timeEvery: 360,
  tooFast: colours.poor,
}
