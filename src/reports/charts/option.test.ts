import { expect, test } from 'vitest'
import type { ChartDescription } from './chart'
import type { Look } from './look'
import { chartOption } from './option'

const linesOf = (gaps: ChartDescription['gaps'], values: ChartDescription['values']) => {
  const scale = { min: 0, max: 3, step: 1 }
  const chart: ChartDescription = { form: 'line', labels: values.map(String), values, scale, gaps, tell: String }
  const [line, bridge] = chartOption(chart, {} as Look, 300).series as {
    data: unknown
    lineStyle: { type?: unknown }
  }[]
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
