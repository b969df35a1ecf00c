/*
 * Checks the axis helpers of times.ts against lists of clock labels. Each row gives the labels and
 * the number of names that fit, and the result is joined into one string of names and places, so
 * order, spacing and count are compared together.
 */
import { expect, test } from 'vitest'
import { clockOf } from '../../platform/time/timeOfDay'
import { dayNames, roundTimes } from './times'

const from = (start: number, length: number, every = 1) =>
  Array.from({ length }, (_, place) => clockOf(start + every * place))

// The night starts at 22:40 and has a label each minute, so 23:00 is at place 20. Half hours would
// need 16 names, and the step of 60 is the first that fits into 8.
test.each([
  [
    'a night',
    from(22 * 60 + 40, 481),
    8,
    '23:00 at 20, 00:00 at 80, 01:00 at 140, 02:00 at 200, 03:00 at 260, 04:00 at 320, 05:00 at 380, 06:00 at 440',
  ],
  ['a night on a small phone', from(22 * 60 + 40, 481), 5, '00:00 at 80, 02:00 at 200, 04:00 at 320, 06:00 at 440'],
  ['a nap', from(14 * 60 + 40, 45), 5, '14:40 at 0, 14:50 at 10, 15:00 at 20, 15:10 at 30, 15:20 at 40'],
  ['the hours of a night', from(22 * 60, 4, 60), 5, '22:00 at 0, 23:00 at 1, 00:00 at 2, 01:00 at 3'],
  ['points between full hours', from(22 * 60 + 57, 26, 5), 3, '23:00 at 0.6, 00:00 at 12.6, 01:00 at 24.6'],
  ['thirty-three hours', from(22 * 60, 33 * 60), 4, '00:00 at 120, 12:00 at 840, 00:00 at 1560'],
  [
    'a night in which summer time begins',
    [...from(60, 60), ...from(180, 120)],
    5,
    '01:00 at 0, 03:00 at 60, 04:00 at 120',
  ],
  [
    'the hours of one in which it ends',
    ['01:00', '02:00', '02:00', '03:00'],
    4,
    '01:00 at 0, 02:00 at 1, 02:00 at 2, 03:00 at 3',
  ],
  ['a single minute', ['23:00'], 5, '23:00 at 0'],
  ['points without a time', ['', ''], 5, ''],
  ['nothing', [], 5, ''],
])('below %s there are full hours, or parts of them, at equal distances', (_, labels, room, shown) => {
  const { places, nameAt } = roundTimes(labels, room)
  expect(places.map((place) => `${nameAt(place)} at ${place}`).join(', ')).toBe(shown)
})

test('a day with a very long name has its label, and the others have none', () => {
  // The step grows from 1 to 7 before 7 / step is no longer above 1, which leaves day 0.
  expect(dayNames(Array(7).fill('Monday '.repeat(7)), 1, 0).places).toEqual([0])
})
