/*
 * Checks ages and the proposed birth date against a faked clock, which is set anew in each case
 * and reset afterwards.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { dateStrToAge, defaultBirthDate, formatDate } from './birthday'

/**
 * Without a zone the time is local, like the month and day that the code reads.
 */
const today = (date: string) => vi.useFakeTimers({ now: new Date(`${date}T21:30:00`) })
afterEach(() => {
  vi.useRealTimers()
})

// 2014 had no 29 February, but the parts are compared as numbers: 29 is after 28, so 2024 - 2014 -
// 1 = 9. The last two rows give -1 and 0, which are raised to 1.
it.each([
  ['ten years ago today', '2014-02-28', 10],
  ['ten years ago tomorrow', '2014-02-29', 9],
  ['an earlier month', '2014-01-31', 10],
  ['later this year', '2024-11-02', 1],
  ['a year ago tomorrow', '2023-03-01', 1],
])('counts the years of a birthday %s', (_, birthday, age) => {
  today('2024-02-28')
  expect(dateStrToAge(birthday)).toBe(age)
})

it('proposes the first of March on a leap day', () => {
  // 25 years earlier is 1999, which has no 29 February, so `setFullYear` rolls over to 1 March.
  today('2024-02-29')
  expect(formatDate(defaultBirthDate())).toBe('1999-03-01')
})
