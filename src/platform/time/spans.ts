import type { TimeOfDay } from './dateFormat'
import { MINUTES_PER_DAY } from './units'

const minutesInto = ({ hour, minute }: TimeOfDay) => 60 * hour + minute

/** Minutes from one time of day to another, which may be on the next day. */
export const getMonitorDuration = (start: TimeOfDay, end: TimeOfDay) =>
  (minutesInto(end) - minutesInto(start) + MINUTES_PER_DAY) % MINUTES_PER_DAY

/** Local midnight of a day such as "2024-03-05". */
export function stringToDate(text: string): Date {
  const [year, month, day] = text.split('-').map(Number)
  return new Date(year, month - 1, day)
}

/** Local midnight so many days later, also if the clock changes to or from summer time. */
export const daysAfter = (day: Date, days: number) => new Date(day.getFullYear(), day.getMonth(), day.getDate() + days)

export const mondayOf = (day: Date) => daysAfter(day, -((day.getDay() + 6) % 7))

/** First and last day of the seven days that begin at a time in epoch seconds, on any day of the week. */
export function timeGetWeekTime(seconds: number): { beginDate: Date; endDate: Date } {
  const begin = new Date(1000 * seconds)
  return { beginDate: daysAfter(begin, 0), endDate: daysAfter(begin, 6) }
}
