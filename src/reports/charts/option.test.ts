import { expect, test } from 'vitest'
import { clockOf } from '../../platform/time/timeOfDay'
import type { ChartDescription } from './chart'
import type { Look } from './option'
import { chartOption, shownLabels } from './option'

const minutesFrom = (start: number, length: number) => Array.from({ length }, (_, minute) => clockOf(start + minute))

test.each([
  ['a night', minutesFrom(22 * 60 + 40, 480), '22:40 01:00 03:00 06:39'],
  ['a nap', minutesFrom(14 * 60 + 40, 45), '14:40 15:00 15:24'],
  ['points between the full hours', ['23:02', '23:07', '23:12'], '23:02 23:12'],
])('under %s stand both ends, and full hours between them', (_, labels, shown) => {
  expect(
    shownLabels(labels)
      .map((place) => labels[place])
      .join(' '),
  ).toBe(shown)
})

const linesOf = (gaps: ChartDescription['gaps'], values: ChartDescription['values']) => {
  const scale = { min: 0, max: 3, step: 1 }
  const chart: ChartDescription = { form: 'line', labels: values.map(String), values, scale, gaps, tell: String }
  const [line, bridge] = chartOption(chart, {} as Look).series as { data: unknown; lineStyle: { type?: unknown } }[]
  return { line: line.data, isBridged: Boolean(bridge.lineStyle.type) }
}

test('a flat stretch is drawn by its ends, and dashes lead over a gap', () => {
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
