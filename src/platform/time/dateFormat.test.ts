/*
 * Checks the formatting and reading of times against a clock fixed at 31 March 2024, 21:30:15.
 * Parts missing from a value come from this clock.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { loadTexts } from '../../i18n'
import { clockPattern, dateFormat, parseTimeText } from './dateFormat'

beforeAll(() => loadTexts('en-us'))
beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2024, 2, 31, 21, 30, 15) })
})
afterEach(() => {
  vi.useRealTimers()
})

test.each([
  [new Date(2024, 0, 5, 7, 5, 9), 'yyyy-MM-dd HH:mm:ss', '2024-01-05 07:05:09'],
  [{ hour: 0, minute: 5 }, clockPattern(12), '12:05 a.m.'],
  [{ hour: 12, minute: 30 }, clockPattern(12), '12:30 p.m.'],
  [{ hour: 13, minute: 7 }, clockPattern(12), '01:07 p.m.'],
  [{ hour: 13, minute: 7 }, clockPattern(24), '13:07'],
  ['1:05 PM', 'HH:mm', '13:05'],
  ['soon', 'HH:mm', ''],
  [undefined, 'HH:mm', ''],
  // The clock of a lamp shows 02:30 also in the night in which the phone's clock skips it.
  [{ hour: 2, minute: 30 }, 'HH:mm', '02:30'],
])('%o by "%s" is "%s"', (value, pattern, text) => expect(dateFormat(value, pattern)).toBe(text))

// The parts are put together without a `Date`, which would turn 31 February into 2 March if the
// month were set before the day.
test('a day of a shorter month stays in its month on the 31st', () => {
  expect(dateFormat({ month: 1, date: 5 }, 'yyyy-MM-dd HH:mm')).toBe('2024-02-05 21:30')
})

// Twelve is the special case: 12 % 12 is 0, so "am" gives 0 and "pm" gives 0 + 12. Seconds are
// ignored.
test.each([
  ['22:00', 22, 0],
  ['7-05', 7, 5],
  ['12:05 am', 0, 5],
  ['12:05 a.m.', 0, 5],
  ['12:05 pm', 12, 5],
  ['1:05 P.M.', 13, 5],
  ['23:15:40', 23, 15],
])('reads "%s"', (text, hour, minute) => expect(parseTimeText(text)).toEqual({ hour, minute }))
