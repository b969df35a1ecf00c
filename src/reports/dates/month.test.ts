/*
 * Checks the calendar page and the time span that belong to one month. Months are passed as Date
 * objects, in which January is 0, while nights carry their date as text with January as 01.
 */
import { expect, test } from 'vitest'
import type { CalendarNight } from '../../platform/server/reportRecords'
import { daysOf, monthFrom, secondsOf } from './month'

const night = (date: string, more: Partial<CalendarNight> = {}) =>
  ({ date, score: 82, recordCount: 240, errorCode: 0, ...more }) as CalendarNight

test.each([
  ['begins on a Monday', 2024, 3, '2024-04-01', 12],
  ['begins on a Sunday', 2024, 8, '2024-08-26', 6],
  ['of four whole weeks', 2021, 1, '2021-02-01', 14],
])('a month that %s is shown in six weeks', (_, year, month, first, after) => {
  const days = daysOf(new Date(year, month, 1), [])
  expect(days).toHaveLength(42)
  expect(days[0].date).toBe(first)
  // April 2024 starts in the first cell and has 30 days, so its last cell is 29, which is 41 - 12.
  expect(days.map(({ inMonth }) => inMonth).lastIndexOf(true)).toBe(41 - after)
})

test('only nights of the shown month can be chosen, and only long ones have a colour', () => {
  const nights = [
    night('2024-04-30'),
    night('2024-05-01', { score: 90 }),
    night('2024-05-02', { recordCount: 180 }),
    night('2024-05-03', { errorCode: 51 }),
    night('2024-05-04', { score: 59 }),
  ]
  // The page of May 2024 begins on 29 April, so 30 April has a cell but gets no night.
  const chosen = daysOf(new Date(2024, 4, 1), nights).filter(({ night }) => night)
  expect(chosen.map(({ number, level }) => [number, level?.name])).toEqual([
    [1, 'superb'],
    [2, undefined],
    [3, undefined],
    [4, 'bad'],
  ])
})

test('a month is requested from its first to its last second', () => {
  const december = monthFrom(new Date(2025, 0, 31), -1)
  expect(secondsOf(december).map((second) => new Date(1000 * second))).toEqual([
    new Date(2024, 11, 1),
    new Date(2024, 11, 31, 23, 59, 59),
  ])
})
