/*
 * Checks the spans between times of day and between dates by fixed examples. Dates are compared
 * with their hour, so a result that is off midnight fails too.
 */
import { expect, test } from 'vitest'
import { dateFormat } from './dateFormat'
import { getMonitorDuration, stringToDate, timeGetWeekTime } from './spans'

test.each([
  [22, 7, 540],
  [7, 7, 0],
  [1, 9, 480],
])('from %i to %i o’clock are %i minutes', (start, end, minutes) => {
  expect(getMonitorDuration({ hour: start, minute: 0 }, { hour: end, minute: 0 })).toBe(minutes)
})

test.each([
  ['2023-12-26', '2024-01-01'],
  ['2024-02-25', '2024-03-02'],
  ['2023-02-23', '2023-03-01'],
  ['2024-03-29', '2024-04-04'],
])('the week from %s ends on %s', (first, last) => {
  // Noon, so that `timeGetWeekTime` has to go back to midnight itself.
  const noon = stringToDate(first).getTime() / 1000 + 43_200
  const { beginDate, endDate } = timeGetWeekTime(noon)
  expect([beginDate, endDate].map((day) => dateFormat(day, 'yyyy-MM-dd HH:mm'))).toEqual([
    `${first} 00:00`,
    `${last} 00:00`,
  ])
})
