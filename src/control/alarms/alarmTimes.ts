import type { Time } from '../../devices/capabilities/times'
import { t } from '../../i18n'

const DAY = 24 * 60 * 60 * 1000
/** Milliseconds after its time until one that rings once counts as rung. */
const RUNG = 5000

/**
 * An alarm that rings once has rung: neither the server nor the lamp switches it off. Nobody knows where no one notes
 * when it was set.
 */
export function hasRung({ days, since, hour, minute }: Time, now: number): boolean {
  if (days || since === undefined) return false
  const ring = new Date(1000 * since)
  ring.setHours(hour, minute)
  const time = ring.getTime() <= 1000 * since ? ring.getTime() + DAY : ring.getTime()
  return now - time >= RUNG
}

export const weekdays = ['Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday', 'Sunday']

/** Days that have a name together. */
export const daySets = [
  { text: 'evertyday', days: 127 },
  { text: 'weekday', days: 31 },
  { text: 'weekend', days: 96 },
]

export function daysText(days: number): string {
  if (!days) return t('only_once')
  const set = daySets.find((known) => known.days === days)
  if (set) return t(set.text)
  return weekdays
    .filter((_, day) => days & (1 << day))
    .map((name) => t(name))
    .join(' , ')
}
