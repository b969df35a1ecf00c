/*
 * Turns the days of an alarm, kept as bits, into text: 5 is bits 0 and 2, so Monday and Wednesday.
 */
import { t } from '../../i18n'

/**
 * The place in this list is the bit number.
 */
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
