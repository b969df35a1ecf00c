import { SECONDS_PER_DAY, SECONDS_PER_HOUR } from '../../units'

const two = (value: number) => String(value).padStart(2, '0')

interface Placed {
  startTime: number
  /** Seconds east of UTC. */
  timezone: number
}

/**
 * The day of a night, in days since 1970 and in the bed's time zone. A night that starts before 6:00 belongs to the day
 * before.
 */
export const dayOf = ({ startTime, timezone }: Placed) =>
  Math.floor((startTime + timezone - 6 * SECONDS_PER_HOUR) / SECONDS_PER_DAY)

/** "2025-05-01" */
export const dateText = (day: number, between = '-') =>
  new Date(day * SECONDS_PER_DAY * 1000).toISOString().slice(0, 10).replaceAll('-', between)

/** The start of a day in a time zone, in epoch seconds. */
export const beginOf = (day: number, timezone: number) => day * SECONDS_PER_DAY - timezone

/** "22:55", from minutes since any midnight. */
export const clockText = (minute: number) => `${two(Math.floor(minute / 60) % 24)}:${two(minute % 60)}`

export interface Span {
  /** Days since 1970. */
  first: number
  days: number
}

/** Monday to Sunday; 1 January 1970 was a Thursday. */
const weekOf = (day: number): Span => ({ first: day - ((((day + 3) % 7) + 7) % 7), days: 7 })

function monthOf(day: number): Span {
  const date = new Date(day * SECONDS_PER_DAY * 1000)
  const begin = (more: number) => Date.UTC(date.getUTCFullYear(), date.getUTCMonth() + more) / 1000 / SECONDS_PER_DAY
  return { first: begin(0), days: begin(1) - begin(0) }
}

export const spans = { week: weekOf, month: monthOf }
export type SpanName = keyof typeof spans
