/*
 * Checks the wheel rows, the conversion between stored values and steps of the second unit, and
 * the fallback for unknown codes.
 */
import { describe, expect, it } from 'vitest'
import { getGenderStr, height, measureText, stepAt, temperatureTypeStr, valueAt, weight, wheelRows } from './units'

describe('the rows of the wheels', () => {
  it.each([
    ['centimetres', wheelRows(height, 1), 131, '100', '230'],
    ['feet and inches', wheelRows(height, 2), 53, "3'3''", "7'7''"],
    ['kilograms', wheelRows(weight, 1), 231, '20', '250'],
    ['pounds', wheelRows(weight, 2), 508, '44', '551'],
  ])('%s', (_, rows, count, first, last) => {
    expect(rows).toHaveLength(count)
    expect([rows[0].text, rows[count - 1].text]).toEqual([first, last])
  })

  // Row 9 is 39 + 9 = 48 inches, exactly four feet.
  it('a new foot follows eleven inches', () => {
    expect(wheelRows(height, 2)[9].text).toBe("4'0''")
  })
})

// Inches are cut off, pounds rounded: 175 / 2.54 is 68.9 and reads as 68, or 5'8''.
it.each([
  [height, 175, "5'8''footin"],
  [height, 160, "5'2''footin"],
  [weight, 65, '143pound'],
])('writes a value in the second unit', (measure, value, text) => {
  expect(measureText(measure, value, 2)).toBe(text)
})

it('stores a height in whole centimetres, and converts it back to the chosen inch', () => {
  expect(valueAt(height, 68, 2)).toBe(173)
  // This holds because `fromSteps` rounds up: 39 inches are 99.06 cm, and a stored 99 would read
  // as 38.
  for (const { value: inches } of wheelRows(height, 2)) {
    expect(stepAt(height, valueAt(height, inches, 2), 2)).toBe(inches)
  }
})

it('every code but 2 counts as 1', () => {
  expect([0, 1, 2, 3].map(getGenderStr)).toEqual(['userinfo_man', 'userinfo_man', 'userinfo_female', 'userinfo_man'])
  expect([0, 2].map(temperatureTypeStr)).toEqual(['℃', '℉'])
})
