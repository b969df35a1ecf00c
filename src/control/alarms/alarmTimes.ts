import type { Time } from '../../devices/capabilities/times'
import { t } from '../../i18n'

const DAY = 24 * 60 * 60 * 1000
/** An alarm without repeat counts as rung this many milliseconds after its time. */
const RINGING_TIME = 5000

/**
 * Whether an alarm without repeat has rung. Neither the server nor the lamp switches it off then. Where the time of
 * setting isn't stored this is unknown, and the answer is `false`.
 */
export function hasRung({ days, since, hour, minute }: Time, now: number): boolean {
  if (days || since === undefined) return false
  const ring = new Date(1000 * since)
  ring.setHours(hour, minute)
  const time = ring.getTime() <= 1000 * since ? ring.getTime() + DAY : ring.getTime()
  return now - time >= RINGING_TIME
}

export const weekdays = ['Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday', 'Sunday'] as const

/** Groups of days with a name. */
export const daySets = [
  { text: 'evertyday', days: 127 },
  { text: 'weekday', days: 31 },
  { text: 'weekend', days: 96 },
] as const

export function daysText(days: number): string {
  if (!days) return t('only_once')
  const set = daySets.find((known) => known.days === days)
  if (set) return t(set.text)
  return weekdays
    .filter((_, day) => days & (1 << day))
    .map((name) => t(name))
    .join(' , ')
}
