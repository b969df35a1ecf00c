import { t } from '../../i18n'

export interface TimeOfDay {
  hour: number
  minute: number
}

interface DateParts extends TimeOfDay {
  year: number
  /** 0 is January. */
  month: number
  date: number
  second: number
}

/** How a time of day is shown: "22:00", or "10:00 p.m.". */
export type ClockMode = 12 | 24
export const clockPattern = (mode: ClockMode) => (mode === 24 ? 'HH:mm' : 'hh:mm TT')

const twoDigits = (value: number) => String(value).padStart(2, '0')

const words: Record<string, ((at: DateParts) => string) | undefined> = {
  yyyy: ({ year }) => String(year),
  MM: ({ month }) => twoDigits(month + 1),
  dd: ({ date }) => twoDigits(date),
  HH: ({ hour }) => twoDigits(hour),
  hh: ({ hour }) => twoDigits(hour % 12 || 12),
  mm: ({ minute }) => twoDigits(minute),
  ss: ({ second }) => twoDigits(second),
  TT: ({ hour }) => t(hour < 12 ? 'am' : 'pm'),
}

const partsOf = (at: Date): DateParts => ({
  year: at.getFullYear(),
  month: at.getMonth(),
  date: at.getDate(),
  hour: at.getHours(),
  minute: at.getMinutes(),
  second: at.getSeconds(),
})

/** The time of day in a text such as "22:00", "10:05 p.m." or "1:05 PM". */
export function parseTimeText(text: string): TimeOfDay | undefined {
  const [, hour, minute] = /(\d{1,2})[:-](\d{1,2})/.exec(text)?.map(Number) ?? []
  if (hour === undefined) return undefined
  const says = (half: 'am' | 'pm') => [half, t(half)].some((word) => text.toLowerCase().includes(word.toLowerCase()))
  if (says('pm')) return { hour: (hour % 12) + 12, minute }
  return { hour: says('am') ? hour % 12 : hour, minute }
}

/** Formats a time with a pattern such as "yyyy-MM-dd HH:mm:ss". Missing parts are taken from the current time. */
export function dateFormat(value: Date | Partial<DateParts> | string | undefined, pattern: string): string {
  const given = typeof value === 'string' ? parseTimeText(value) : value
  if (!given) return ''
  const at = given instanceof Date ? partsOf(given) : { ...partsOf(new Date()), ...given }
  return pattern.replace(/\w+/g, (word) => words[word]?.(at) ?? word)
}

/** A time of day as the user reads it. */
export const timeStrWithMode = (hour: number, minute: number, mode: ClockMode) =>
  dateFormat({ hour, minute }, clockPattern(mode))
