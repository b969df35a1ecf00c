/*
 * Checks the options made for the chart library without drawing anything: which points and dashes
 * a line gets, and which days are named below a month. The look is an empty object, since no
 * colour is compared.
 */
import { expect, test } from 'vitest'
import type { ChartDescription } from './chart'
import type { Look } from './look'
import { chartOption } from './option'

const linesOf = (gaps: ChartDescription['gaps'], values: ChartDescription['values']) => {
  const scale = { min: 0, max: 3, step: 1 }
  const chart: ChartDescription = { form: 'line', labels: values.map(String), values, scale, gaps, textAt: String }
  // The bridge comes second only if there is a gap to cross. Otherwise the dots take that
  // position, and their line style has no type.
  const [line, bridge] = chartOption(chart, {} as Look, [300, 170]).series as {
    data: unknown
    lineStyle: { type?: unknown }
  }[]
  return { line: line.data, isBridged: Boolean(bridge.lineStyle.type) }
}

test('a flat part is drawn with its two ends, and a gap is crossed with dashes', () => {
  // Places 1 and 2 are left out because both their neighbours have the same value.
  expect(linesOf('dashed', [1, 1, 1, 1, 2])).toEqual({
    line: [
      [0, 1],
      [3, 1],
      [4, 2],
    ],
    isBridged: false,
  })
  expect(linesOf('dashed', [1, null, 1])).toEqual({
    line: [
      [0, 1],
      [1, null],
      [2, 1],
    ],
    isBridged: true,
  })
})

interface Axis {
  axisLabel: { customValues: number[]; formatter?: (value: number) => string }
}

test.each([
  ['numbers', undefined, '1 3 5 7 9 11 13 15 17 19 21 23 25 27 29 31'],
  ['long words', { 0: 'None', 4: 'Moderate' }, '1 5 9 13 17 21 25 29'],
])('a month with %s beside it has as many day labels as fit', (_, words, shown) => {
  const labels = Array.from({ length: 31 }, (_, day) => String(day + 1))
  const scale = { min: 0, max: 100, step: 20 }
  const month = {
    form: 'bars' as const,
    labels,
    labelEvery: 2,
    values: labels.map(Number),
    scale,
    words,
    textAt: String,
  }
  const { xAxis, yAxis } = chartOption(month, {} as Look, [335, 170]) as Record<'xAxis' | 'yAxis', Axis>
  expect(yAxis.axisLabel.formatter?.(4)).toBe(words?.[4])
  // Of 335 pixels the numbers leave 280, enough for 16 labels of 17 pixels: every second day.
  // "Moderate" leaves 229, enough for 13, so only every fourth day is named.
  expect(xAxis.axisLabel.customValues.map((day) => labels[day]).join(' ')).toBe(shown)
})
