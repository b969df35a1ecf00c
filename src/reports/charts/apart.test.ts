/*
 * Checks on which side of its dot `keepApart` puts each number. The charts have the size of a
 * small phone in pixels, so that numbers compete for room with each other, with the dots and with
 * the unit.
 */
import { expect, test } from 'vitest'
import { keepApart } from './apart'
import type { Mark } from './chart'

const clock = (hour: number) => `${String(hour).padStart(2, '0')}:00`

/** The sides of the numbers on a week's two lines, on a small phone: above or below their dots. */
function sidesOf(upper: number[], lower: number[], max: number, say = clock, unit = '') {
  const marksOf = (values: number[], others: number[]) =>
    values.map((height, place): Mark => {
      // The side is only a wish: the lower of two values asks for below, and equal ones both for
      // above.
      return { place, height, side: height < others[place] ? 'bottom' : 'top', text: say(height) }
    })
  // `keepApart` sorts by place and keeps the order of equal places. So even positions of its
  // result belong to the upper line, odd ones to the lower.
  const marks = [...marksOf(upper, lower), ...marksOf(lower, upper)]
  const scale = { min: 0, max, step: 1 }
  const chart = { form: 'line' as const, labels: upper.map(String), values: upper, scale, unit, marks, textAt: String }
  const placed = keepApart(chart, { width: 210, height: 90, scale: 25 })
  return [0, 1].map((line) => placed.map(({ side }) => side[0]).filter((_, place) => place % 2 === line)).map(String)
}

test('neighbouring times are alternately above and below their dots', () => {
  // A place is 30 pixels wide and "23:00" takes 40, so neighbours on the same side would overlap.
  expect(sidesOf([23, 23, 23, 23, 23, 23, 23], [6, 6, 6, 6, 6, 6, 6], 24)).toEqual(['t,b,t,b,t,b,t', 'b,t,b,t,b,t,b'])
})

test('a time moves away from the one of a night that began after midnight', () => {
  expect(sidesOf([23, 23, 23, 23, 2, 23, 23], [9, 9, 9, 9, 12, 9, 9], 24)).toEqual(['t,b,t,b,b,t,b', 'b,t,b,t,b,t,b'])
})

test('short numbers stay on their side, and don’t cover the unit', () => {
  // The unit ends at x = 15. Above its dot the first 12 would span 7 to 23, so it moves below. The
  // other 12, at x = 135, stays above.
  expect(sidesOf([12, 3, 2, 3, 12, 3, 2], [3, 0, 1, 0, 1, 1, 0], 12, String, 'Times')).toEqual([
    'b,t,t,t,t,t,t',
    'b,b,b,b,b,b,b',
  ])
})

test('the number of the highest value in a night is below its dot where it would cover the unit', () => {
  const values = [45, 49, 45, 44, 45, 44, 45, 48]
  const marksAt = (place: number): Mark[] => [{ place, side: 'top', text: String(values[place]) }]
  const scale = { min: 0, max: 50, step: 10 }
  const chart = { form: 'line' as const, labels: values.map(String), values, scale, unit: 'HRV values', textAt: String }
  const sideAt = (place: number) =>
    keepApart({ ...chart, marks: marksAt(place) }, { width: 270, height: 106, scale: 22 })[0].side
  // The unit ends at x = 58 and the 49 would begin at 42.6, while the 48 is far to the right.
  expect([sideAt(1), sideAt(7)]).toEqual(['bottom', 'top'])
})
