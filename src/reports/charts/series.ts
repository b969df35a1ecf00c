import type { BarSeriesOption, LineSeriesOption } from 'echarts/charts'
import { faint, usualRangeColours } from '../levels'
import type { ChartDescription } from './chart'
import type { Look } from './look'

/** The font size in pixels. A smaller one can't be read on small phones. */
export const LETTERS = 12
const DOT = 8

/** A gradient of colours at equal distances. */
function gradient(colours: string[], direction: 'toRight' | 'down') {
  const colorStops = colours.map((color, place) => ({ offset: place / (colours.length - 1), color }))
  return {
    type: 'linear' as const,
    x: 0,
    y: 0,
    x2: Number(direction === 'toRight'),
    y2: Number(direction === 'down'),
    colorStops,
  }
}

/** The gradient of a line, from its highest to its lowest value. */
function shades({ values, scale, colourOf }: ChartDescription, accent: string) {
  const known = values.filter((value) => value !== null)
  const [top, bottom] = [Math.max(...known), Math.min(...known)]
  if (!colourOf || !known.length) return accent
  if (top === bottom) return colourOf(top, 0)
  const colours = []
  for (let value = top; value >= bottom; value -= scale.step) colours.push(colourOf(value, 0))
  return gradient(colours, 'down')
}

/** Near the ends of the chart the text is beside its dot, so that it isn't cut off. In a week there is enough room. */
function alignAt(place: number, places: number) {
  if (places <= 7) return 'center'
  if (place < places * 0.08) return 'left'
  return place > places * 0.92 ? 'right' : 'center'
}

function dots(chart: ChartDescription, look: Look, room: number): LineSeriesOption {
  const { marks = [], values, labelEvery } = chart
  const { accent, ink, surface } = look
  const day = room / values.length
  // In a month the dots are close together.
  const size = labelEvery ? Math.min(DOT, 0.9 * day) : DOT
  return {
    type: 'line',
    data: marks.map((mark) => ({
      value: [mark.place, (mark.height ?? values[mark.place]) as number],
      label: {
        position: mark.side,
        align: alignAt(mark.place, values.length),
        formatter: mark.text,
      },
      itemStyle: mark.isFaint ? { color: faint } : undefined,
    })),
    // The outline keeps the text readable above a line.
    label: {
      show: true,
      color: labelEvery ? '#ffffffcc' : ink,
      fontSize: labelEvery ? LETTERS : LETTERS + 1,
      fontWeight: 600,
      textBorderColor: surface,
      textBorderWidth: 3,
    },
    silent: true,
    symbol: 'circle',
    symbolSize: size,
    showAllSymbol: true,
    lineStyle: { width: 0 },
    itemStyle: { color: labelEvery ? accent : ink, borderColor: surface, borderWidth: size < DOT ? 0 : 2 },
    z: 5,
  }
}

/** Leaves out the points within a flat part of the line. */
const corners = (values: ChartDescription['values']) =>
  values
    .map((value, place) => [place, value] as [number, number])
    .filter(([place, value]) => !(place && value === values[place - 1] && value === values[place + 1]))

export function lineSeries(chart: ChartDescription, look: Look, room: number): LineSeriesOption[] {
  const { values, behind, gaps, band } = chart
  const color = shades(chart, look.accent)
  const line: LineSeriesOption = {
    type: 'line',
    data: corners(values),
    symbol: 'none',
    silent: true,
    connectNulls: gaps === 'joined',
    lineStyle: { width: 2, color, join: 'round' },
    areaStyle: band || behind ? undefined : { color, opacity: 0.1 },
    markArea: band && {
      silent: true,
      itemStyle: { color: gradient(usualRangeColours, 'toRight') },
      data: [[{ yAxis: band[0] }, { yAxis: band[1] }]],
    },
  }
  const bridge: LineSeriesOption = {
    ...line,
    connectNulls: true,
    lineStyle: { width: 1, color, type: [3, 3] },
    areaStyle: undefined,
    markArea: undefined,
  }
  const needsBridge = gaps === 'dashed' && values.includes(null)
  const other: LineSeriesOption[] = behind
    ? [{ ...line, data: corners(behind), lineStyle: { ...line.lineStyle, color: faint } }]
    : []
  return [...other, line, ...(needsBridge ? [bridge] : []), dots(chart, look, room)]
}

/** Bars, with the second list at the same positions. */
export function barSeries(chart: ChartDescription, { accent }: Look): BarSeriesOption[] {
  const { values, behind, labelEvery, colourOf } = chart
  const bars = (values: ChartDescription['values'], colourOf: ChartDescription['colourOf']): BarSeriesOption => ({
    type: 'bar',
    data: values.map((value, place) => [place, value as number]),
    silent: true,
    barGap: '-100%',
    barCategoryGap: labelEvery === 1 ? '70%' : '45%',
    itemStyle: {
      color: ({ value }) => {
        const [place, height] = value as number[]
        return colourOf?.(height, place) ?? accent
      },
      borderRadius: [4, 4, 0, 0],
    },
  })
  return [...(behind ? [bars(behind, () => faint)] : []), bars(values, colourOf)]
}

/** One bar for each minute is too slow on old phones. So only the highlighted ones are drawn, as one shape. */
export const stripSeries = ({ values, colourOf }: ChartDescription, width: number): BarSeriesOption => ({
  type: 'bar',
  data: values.flatMap((value, place) => (value ? [[place, 1]] : [])),
  silent: true,
  large: true,
  largeThreshold: 0,
  barWidth: width / values.length,
  itemStyle: { color: colourOf?.(1, 0) },
})
