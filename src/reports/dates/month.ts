import { THREE_HOURS, TOO_LITTLE_DATA } from '../../devices/history/night'
import type { CalendarNight } from '../../platform/server/reportRecords'
import { dateFormat } from '../../platform/time/dateFormat'
import { type ScoreLevel, scoreLevel } from '../levels'

const WEEKS = 6

/** The first day of a month, so many months later or earlier. */
export const monthFrom = (date: Date, months = 0) => new Date(date.getFullYear(), date.getMonth() + months, 1)

/** The first and the last second of a month. */
export const secondsOf = (month: Date): [first: number, last: number] => [
  month.getTime() / 1000,
  monthFrom(month, 1).getTime() / 1000 - 1,
]

interface Day {
  /** "2025-05-01" */
  date: string
  number: number
  inMonth: boolean
  night?: CalendarNight
  /** `undefined` for short nights. */
  level?: ScoreLevel
}

/** The level of a night. Nights of up to three hours are too short for one. */
const levelOf = ({ recordCount, errorCode, score }: CalendarNight) =>
  recordCount > THREE_HOURS && errorCode !== TOO_LITTLE_DATA ? scoreLevel(score) : undefined

/** Six weeks that start on a Monday, with the nights of the month. */
export function daysOf(month: Date, nights: CalendarNight[]): Day[] {
  const before = (month.getDay() + 6) % 7
  return Array.from({ length: 7 * WEEKS }, (_, cell) => {
    const day = new Date(month.getFullYear(), month.getMonth(), 1 + cell - before)
    const date = dateFormat(day, 'yyyy-MM-dd')
    const inMonth = day.getMonth() === month.getMonth()
    const night = inMonth ? nights.find((night) => night.date === date) : undefined
    return { date, number: day.getDate(), inMonth, night, level: night && levelOf(night) }
  })
}

/** All weeks, Monday to Sunday, that have a day in the month. */
export function weeksOf(month: Date): Day[][] {
  const days = daysOf(month, [])
  const weeks = Array.from({ length: WEEKS }, (_, week) => days.slice(7 * week, 7 * week + 7))
  return weeks.filter((week) => week.some(({ inMonth }) => inMonth))
}
