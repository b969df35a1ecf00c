import type { BarSeriesOption, LineSeriesOption } from 'echarts/charts'
import type { GridComponentOption } from 'echarts/components'
import type { ComposeOption } from 'echarts/core'
import { usualRange } from '../levels'
import type { ChartDescription } from './chart'
import { roundTimes } from './times'

type ChartOption = ComposeOption<LineSeriesOption | BarSeriesOption | GridComponentOption>

/** Colours and letters of the page. */
export interface Look {
  accent: string
  line: string
  ink: string
  inkSoft: string
  surface: string
  font: string
}

/** Pixels; smaller letters can't be read on the smallest phones. */
const LETTERS = 12
/** The scale on the left, and a time below with its distance from the next. */
const SCALE = 34
const TIME = 44
/** The chart's box is wider than the chart by this on both sides, so that a dot or a time at its end is whole. */
const RIM = 13

/** The colours of the values between the line's highest point and its lowest. */
function shades({ values, scale, colourOf }: ChartDescription, accent: string) {
  const known = values.filter((value) => value !== null)
  const [top, bottom] = [Math.max(...known), Math.min(...known)]
  if (!colourOf || !known.length) return accent
  if (top === bottom) return colourOf(top)
  const colorStops = []
  for (let value = top; value >= bottom; value -= scale.step) {
    colorStops.push({ offset: (top - value) / (top - bottom), color: colourOf(value) })
  }
  return { type: 'linear' as const, x: 0, y: 0, x2: 0, y2: 1, colorStops }
}

/** Near an end of the chart the word stands beside its dot, so that nothing is cut off. */
function alignAt(place: number, places: number) {
  if (place < places * 0.08) return 'left'
  return place > places * 0.92 ? 'right' : 'center'
}

function dots({ marks = [], values }: ChartDescription, { accent, ink, surface }: Look): LineSeriesOption {
  return {
    type: 'line',
    data: marks.map(({ place, height = values[place], text, side }) => ({
      value: [place, height as number],
      label: { position: side, align: alignAt(place, values.length), formatter: text },
    })),
    // The rim keeps them legible on a line.
    label: {
      show: true,
      color: ink,
      fontSize: LETTERS + 1,
      fontWeight: 600,
      textBorderColor: surface,
      textBorderWidth: 3,
    },
    silent: true,
    symbol: 'circle',
    symbolSize: 8,
    showAllSymbol: true,
    lineStyle: { width: 0 },
    itemStyle: { color: accent, borderColor: surface, borderWidth: 2 },
    z: 5,
  }
}

/** A flat stretch is drawn by its ends alone. */
const corners = (values: ChartDescription['values']) =>
  values
    .map((value, place) => [place, value] as [number, number])
    .filter(([place, value]) => !(place && value === values[place - 1] && value === values[place + 1]))

function lineSeries(chart: ChartDescription, look: Look): LineSeriesOption[] {
  const { values, gaps, band } = chart
  const color = shades(chart, look.accent)
  const line: LineSeriesOption = {
    type: 'line',
    data: corners(values),
    symbol: 'none',
    silent: true,
    connectNulls: gaps === 'joined',
    lineStyle: { width: 2, color, join: 'round' },
    areaStyle: band ? undefined : { color, opacity: 0.1 },
    markArea: band && {
      silent: true,
      itemStyle: { color: usualRange },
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
  return [line, ...(needsBridge ? [bridge] : []), dots(chart, look)]
}

const barSeries = ({ values, colourOf }: ChartDescription, { accent }: Look): BarSeriesOption => ({
  type: 'bar',
  data: values.map((value, place) => [place, value as number]),
  silent: true,
  barCategoryGap: '45%',
  itemStyle: { color: ({ value }) => colourOf?.((value as number[])[1]) ?? accent, borderRadius: [4, 4, 0, 0] },
})

/** Slow phones take long for a bar a minute: here are only those that differ from the ground, drawn as one shape. */
const stripSeries = ({ values, colourOf }: ChartDescription, width: number): BarSeriesOption => ({
  type: 'bar',
  data: values.flatMap((value, place) => (value ? [[place, 1]] : [])),
  silent: true,
  large: true,
  largeThreshold: 0,
  barWidth: width / values.length,
  itemStyle: { color: colourOf?.(1) },
})

/** The library's own words for a chart of ours, in a box of a certain width. */
export function chartOption(chart: ChartDescription, look: Look, width: number): ChartOption {
  const { form, labels, scale, words, colourOf } = chart
  const room = width - 2 * RIM
  // Bars stand around their place.
  const edge = form === 'line' ? 0 : 0.5
  const axisLabel = { color: look.inkSoft, fontSize: LETTERS }
  const times = roundTimes(labels, Math.floor((room - SCALE) / TIME))
  return {
    animation: false,
    textStyle: { fontFamily: look.font },
    grid: {
      left: RIM,
      right: RIM,
      top: 28,
      bottom: 0,
      outerBounds: { left: form === 'strip' ? 0 : RIM, right: 0, top: 0, bottom: 0 },
      show: form === 'strip',
      backgroundColor: colourOf?.(0),
      borderWidth: 0,
    },
    xAxis: {
      type: 'value',
      min: -edge,
      max: labels.length - 1 + edge,
      axisLine: { lineStyle: { color: look.line } },
      axisTick: { show: false },
      splitLine: { show: false },
      axisLabel: { ...axisLabel, customValues: times.places, formatter: times.timeAt },
    },
    yAxis: {
      show: form !== 'strip',
      type: 'value',
      min: scale.min,
      max: scale.max,
      interval: scale.step,
      axisLine: { show: false },
      axisTick: { show: false },
      axisLabel: { ...axisLabel, formatter: words && ((value: number) => words[value] ?? '') },
      splitLine: { lineStyle: { color: look.line } },
    },
    series:
      form === 'line' ? lineSeries(chart, look) : [form === 'bars' ? barSeries(chart, look) : stripSeries(chart, room)],
  }
}
