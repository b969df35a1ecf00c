import type { Component } from 'vue'
import type { PeriodHistory } from '../../platform/server/periodRecords'
import type { PeriodName } from '../../platform/server/reports'
import { daysAfter, stringToDate } from '../../platform/time/spans'

/** What differs between a week and a month. */
export interface PeriodKind {
  name: PeriodName
  /** How the date bar calls one that is over. */
  title: (period: PeriodHistory) => string
  /** Shows all that have a report, and answers the first day of the chosen one. */
  picker: Component
  /** Where the one ends that begins on a day: the first day after it. */
  next: (first: Date) => Date
  /** On a line: every day's number, or the highest and the lowest. */
  numbers: 'all' | 'extremes'
  /** So many days from one name below a chart to the next. */
  labelEvery: number
  /** Minutes from one time beside a chart to the next. */
  timeEvery: number
  /** Of a heart or breath that is too fast. */
  tooFast: string
}

/**
 * The time by which a picked one is asked for, which lies in the next one: two days into it, as the clocks may change and
 * the bed may stand west of the phone.
 */
export const timeAfter = ({ next }: PeriodKind, first: string) =>
  daysAfter(next(stringToDate(first)), 2).getTime() / 1000
