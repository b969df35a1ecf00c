/**
 * Formats milliseconds since 1970 as local date and time, padding with zeros so that texts sort by
 * time.
 */
const two = (value: number) => String(value).padStart(2, '0')

/** "2025-05-01 22:40:10", in the phone's time zone. */
export function dateAndTime(now: number): string {
  const date = new Date(now)
  // `getMonth` counts from 0.
  const day = [date.getFullYear(), two(date.getMonth() + 1), two(date.getDate())]
  const time = [two(date.getHours()), two(date.getMinutes()), two(date.getSeconds())]
  return `${day.join('-')} ${time.join(':')}`
}
