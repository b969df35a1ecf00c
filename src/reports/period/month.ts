/*
 * Describes the month as a kind of period: its title, its picker, the step to the following month
 * and the settings of its charts.
 */
import { monthTitle } from '../../devices/history/nightDate'
import { lastPeriod } from '../../devices/history/periodDate'
import { stringToDate } from '../../platform/time/spans'
import { monthFrom } from '../dates/month'
import { colours } from '../levels'
import type { PeriodKind } from './kind'
import MonthPicker from './MonthPicker.vue'

export const month: PeriodKind = {
  name: 'month',
  title: ({ startTime }) => lastPeriod('month', stringToDate(startTime)) ?? monthTitle(startTime),
  picker: MonthPicker,
  // Months differ in length, so no fixed number of days would do.
  next: (first) => monthFrom(first, 1),
  numbers: 'extremes',
  labelEvery: 2,
  timeEvery: 480,
  tooFast: colours.low,
}
