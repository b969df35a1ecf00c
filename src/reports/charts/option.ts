import type { BarSeriesOption, LineSeriesOption } from 'echarts/charts'
import type { GridComponentOption } from 'echarts/components'
import type { ComposeOption } from 'echarts/core'
import type { ChartDescription } from './chart'
import type { Look } from './look'
import { barSeries, LETTERS, lineSeries, stripSeries } from './series'
import { dayNames, roundTimes } from './times'

type ChartOption = ComposeOption<LineSeriesOption | BarSeriesOption | GridComponentOption>

/** Pixels: the scale on the left, and a time or a day below with its distance from the next. */
const SCALE = 34
const TIME = 44
const DAY = 17
/** The chart's box is wider than the chart by this on both sides, so that a dot or a time at its end is whole. */
const RIM = 13

/** What stands below the chart, and where. */
function namesBelow({ labels, labelEvery }: ChartDescription, room: number) {
  if (labelEvery) return dayNames(labels, labelEvery, Math.floor(room / DAY))
  return roundTimes(labels, Math.floor(room / TIME))
}

function seriesOf(chart: ChartDescription, look: Look, room: number) {
  if (chart.form === 'line') return lineSeries(chart, look, room)
  return chart.form === 'bars' ? barSeries(chart, look) : stripSeries(chart, room)
}

/** The library's own words for a chart of ours, in a box of a certain width. */
export function chartOption(chart: ChartDescription, look: Look, width: number): ChartOption {
  const { form, labels, labelEvery, scale, words, marks, colourOf } = chart
  const whole = width - 2 * RIM
  const room = form === 'strip' ? whole : whole - SCALE
  // Bars and days stand around their place.
  const edge = form === 'line' && !labelEvery ? 0 : 0.5
  const axisLabel = { color: look.inkSoft, fontSize: LETTERS }
  const below = namesBelow(chart, whole - SCALE)
  // A number below its dot may reach under the chart.
  const margin = labelEvery && marks?.some(({ side, text }) => text && side === 'bottom') ? 22 : 8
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
      backgroundColor: colourOf?.(0, 0),
      borderWidth: 0,
    },
    xAxis: {
      type: 'value',
      min: -edge,
      max: labels.length - 1 + edge,
      axisLine: { lineStyle: { color: look.line } },
      axisTick: { show: false },
      splitLine: { show: false },
      axisLabel: { ...axisLabel, margin, customValues: below.places, formatter: below.nameAt },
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
    series: seriesOf(chart, look, room),
  }
}
