import type { BarSeriesOption, LineSeriesOption } from 'echarts/charts'
import type { GridComponentOption } from 'echarts/components'
import type { ComposeOption } from 'echarts/core'
import { usualRange } from '../levels'
import type { ChartDescription } from './chart'

type ChartOption = ComposeOption<LineSeriesOption | BarSeriesOption | GridComponentOption>

/** Colours and letters of the page, which a canvas can't inherit. */
export interface Look {
  accent: string
  line: string
  ink: string
  inkSoft: string
  surface: string
  font: string
}

/** Pixels; smaller letters can't be read on the smallest phones. */
const LETTERS = 11
const INNER_LABELS = 2

/** Both ends, and between them some full hours that have room. */
export function shownLabels(labels: string[]): number[] {
  const last = labels.length - 1
  const hours = labels.flatMap((label, place) =>
    label.endsWith(':00') && place > last * 0.22 && place < last * 0.78 ? place : [],
  )
  const every = Math.ceil(hours.length / INNER_LABELS)
  return [0, ...hours.filter((_, place) => place % every === 0), last]
}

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

const barSeries = ({ form, values, colourOf }: ChartDescription, { accent }: Look): BarSeriesOption => ({
  type: 'bar',
  data: values.map((value, place) => [place, value as number]),
  silent: true,
  barCategoryGap: form === 'strip' ? 0 : '45%',
  itemStyle: {
    color: ({ value }) => colourOf?.((value as number[])[1]) ?? accent,
    borderRadius: form === 'strip' ? 0 : [4, 4, 0, 0],
  },
})

/** The library's own words for a chart of ours. */
export function chartOption(chart: ChartDescription, look: Look): ChartOption {
  const { form, labels, scale, words } = chart
  // Bars stand around their place.
  const edge = form === 'line' ? 0 : 0.5
  const axisLabel = { color: look.inkSoft, fontSize: LETTERS }
  return {
    animation: false,
    textStyle: { fontFamily: look.font },
    grid: { left: 0, right: 8, top: 28, bottom: 0, outerBoundsMode: 'same' },
    xAxis: {
      type: 'value',
      min: -edge,
      max: labels.length - 1 + edge,
      axisLine: { lineStyle: { color: look.line } },
      axisTick: { show: false },
      splitLine: { show: false },
      axisLabel: {
        ...axisLabel,
        customValues: shownLabels(labels),
        formatter: (place: number) => labels[place],
        alignMinLabel: form === 'line' ? 'left' : 'center',
        alignMaxLabel: form === 'line' ? 'right' : 'center',
      },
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
    series: form === 'line' ? lineSeries(chart, look) : [barSeries(chart, look)],
  }
}
