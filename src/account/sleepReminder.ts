import { t } from '../i18n'
import { timestamp } from '../platform/time/clock'

/** How the phone shows times of day. */
export type ClockMode = 12 | 24

const DAY = 86_400
const twoDigits = (number: number) => String(number).padStart(2, '0')

/** A time of day as the user reads it: "22:00", or "10:00 p.m.". */
export function timeStrWithMode(hour: number, minute: number, mode: ClockMode): string {
  if (mode === 24) return `${twoDigits(hour)}:${twoDigits(minute)}`
  return `${twoDigits(hour % 12 || 12)}:${twoDigits(minute)} ${t(hour < 12 ? 'am' : 'pm')}`
}

/** Epoch seconds at which the clock shows this time next; the current minute still counts. */
export function nextReminderTimestamp(hour: number, minute: number): number {
  const next = new Date()
  next.setHours(hour, minute)
  const seconds = Math.floor(next.getTime() / 1000)
  return timestamp() > seconds ? seconds + DAY : seconds
}
