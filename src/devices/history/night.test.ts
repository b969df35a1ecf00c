import { expect, test } from 'vitest'
import { testNight } from '../../../tests/testNight'
import { SECONDS_PER_HOUR } from '../../platform/time/units'
import { clockOfNight, clocksOf } from './night'

// The phone is in Berlin. There summer time begins on 31 March at 01:00 UTC, and ends on 27 October at the same time.
test.each([
  [
    'begins, reported in the zone of the evening',
    '2024-03-30T22:10',
    '2024-03-31T05:56',
    1,
    '23:10 07:56',
    '01:00 03:00',
  ],
  [
    'begins, reported in the zone of the morning',
    '2024-03-30T22:10',
    '2024-03-31T05:56',
    2,
    '23:10 07:56',
    '01:00 03:00',
  ],
  [
    'ends, reported in the zone of the evening',
    '2024-10-26T21:10',
    '2024-10-27T06:56',
    2,
    '23:10 07:56',
    '02:00 02:00',
  ],
  [
    'ends, reported in the zone of the morning',
    '2024-10-26T21:10',
    '2024-10-27T06:56',
    1,
    '23:10 07:56',
    '02:00 02:00',
  ],
  ['begins, for a bed in New York', '2024-03-31T02:10', '2024-03-31T10:56', -4, '22:10 06:56', '01:00 02:00'],
  ['ends, for a bed in Shanghai', '2024-10-26T14:10', '2024-10-26T22:56', 8, '22:10 06:56', '01:00 02:00'],
])('the times of the night in which summer time %s', (_, begin, end, offset, ends, hours) => {
  const [startTime, endTime] = [begin, end].map((time) => Date.parse(`${time}Z`) / 1000)
  const summary = { startTime, timezone: offset * SECONDS_PER_HOUR, recordCount: (endTime - startTime) / 60 }
  const { history } = testNight({ summary, analysis: { startTime } })
  expect([startTime, endTime].map(clockOfNight(history)).join(' ')).toBe(ends)
  // A list of hours begins with the one in which the night has begun.
  const firstHour = Math.floor(startTime / SECONDS_PER_HOUR + offset) % 24
  expect(clocksOf(history, Array(9).fill(0), 60 * firstHour, 60).join(' ')).toContain(hours)
})
