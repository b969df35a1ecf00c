/*
 * Checks that a dragged ruler yields the value nearest to its middle, within the limits.
 */
import { expect, it } from 'vitest'
import { offsetOf, STEP, valueAt } from './ruler'

const HEIGHTS = { min: 100, max: 230 }
const WIDTH = 375

// A tie goes to the larger value: 74.5 steps above 100 round to 75, 75.5 to 76.
it.each([
  ['not at all', 0, 175],
  ['to the next value', STEP, 174],
  ['less than half a value', STEP * 0.4, 175],
  ['exactly half a value', STEP / 2, 175],
  ['half a value the other way', -STEP / 2, 176],
  ['far beyond the lowest value', 9999, 100],
  ['far beyond the highest value', -9999, 230],
])('a ruler at 175 that is dragged %s', (_, distance, value) => {
  expect(valueAt(offsetOf(175, HEIGHTS, WIDTH) + distance, HEIGHTS, WIDTH)).toBe(value)
})
