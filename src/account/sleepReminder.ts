import { timestamp } from '../platform/time/clock'
import { type ClockMode, clockPattern, dateFormat } from '../platform/time/dateFormat'

const DAY = 86_400

/** A time of day as the user reads it: "22:00", or "10:00 p.m.". */
export const timeStrWithMode = (hour: number, minute: number, mode: ClockMode) =>
  dateFormat({ hour, minute }, clockPattern(mode))

/** Epoch seconds at which the clock shows this time next; the current minute still counts. */
export function nextReminderTimestamp(hour: number, minute: number): number {
  const next = new Date()
  next.setHours(hour, minute)
  const seconds = Math.floor(next.getTime() / 1000)
  return timestamp() > seconds ? seconds + DAY : seconds
}
