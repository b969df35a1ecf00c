import type { Component } from 'vue'
import type { PeriodHistory } from '../../platform/server/periodRecords'
import type { PeriodName } from '../../platform/server/reports'
import { daysAfter, stringToDate } from '../../platform/time/spans'

/** The differences between weeks and months. */
export interface PeriodKind {
  name: PeriodName
  /** The title of a finished period. */
  title: (period: PeriodHistory) => string
  /** The calendar. It emits the first day of the chosen period. */
  picker: Component
  /** The first day after the period that begins on `first`. */
  next: (first: Date) => Date
  /** The numbers on a line: for all days, or only the highest and the lowest. */
  numbers: 'all' | 'extremes'
  /** The number of days from one label below a chart to the next. */
  labelEvery: number
  /** The minutes from one time beside a chart to the next. */
  timeEvery: number
  /** The colour for a heart rate or a breath rate that is too high. */
  tooFast: string
}

/**
 * The time with which a chosen period is requested. The server returns the period before it, so it is two days after
 * the end. One day could be too early with another time zone or a clock change.
 */
export const timeAfter = ({ next }: PeriodKind, first: string) =>
  daysAfter(next(stringToDate(first)), 2).getTime() / 1000
