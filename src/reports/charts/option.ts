import type { BarSeriesOption, LineSeriesOption } from 'echarts/charts'
import type { GridComponentOption } from 'echarts/components'
import type { ComposeOption } from 'echarts/core'
import { keepApart } from './apart'
import type { ChartDescription } from './chart'
import type { Look } from './look'
import { barSeries, LETTERS, lineSeries, stripSeries } from './series'
import { dayNames, roundTimes } from './times'

type ChartOption = ComposeOption<LineSeriesOption | BarSeriesOption | GridComponentOption>

/** The room for a time below the chart, in pixels. */
const TIME = 44
/** The margin on both sides, so that dots and times at the ends aren't cut off. */
const RIM = 13
/** The room above the chart for the unit and the highest numbers, and below it for the days. */
const ABOVE = 28
const BELOW = 36

/** An estimate: digits are narrow, and Asian characters are as wide as high. */
const widthOf = (text: string) =>
  [...text].reduce((sum, letter) => sum + (/\d/.test(letter) ? 7 : letter < '\u2e80' ? 9 : LETTERS), 0)
const widest = (texts: string[]) => Math.max(0, ...texts.map(widthOf))

/** The width of the scale. */
function scaleWidth({ form, scale, words }: ChartDescription) {
  if (form === 'strip') return 0
  return 8 + widest(words ? Object.values(words) : [String(scale.max)])
}

/** The labels below the chart and their positions. */
function namesBelow({ labels, labelEvery }: ChartDescription, room: number) {
  if (labelEvery) return dayNames(labels, labelEvery, Math.floor(room / (3 + widest(labels))))
  return roundTimes(labels, Math.floor(room / TIME))
}

function seriesOf(chart: ChartDescription, look: Look, room: number) {
  if (chart.form === 'line') return lineSeries(chart, look, room)
  return chart.form === 'bars' ? barSeries(chart, look) : stripSeries(chart, room)
}

/** Converts a description to the options of the chart library. The last argument is the size of the box. */
export function chartOption(given: ChartDescription, look: Look, [width, height]: [number, number]): ChartOption {
  const { form, labels, labelEvery, scale, words, wordsBetweenLines, colourOf } = given
  const beside = scaleWidth(given)
  const room = width - 2 * RIM - beside
  const free = { width: room, height: height - ABOVE - BELOW, scale: beside }
  const marks = keepApart(given, free)
  const chart = { ...given, marks }
  // Bars and days are centred on their position.
  const edge = form === 'line' && !labelEvery ? 0 : 0.5
  const axisLabel = { color: look.inkSoft, fontSize: LETTERS }
  const below = namesBelow(chart, room)
  // Leave room for numbers below the lowest dots.
  const margin = labelEvery && marks.some(({ side, text }) => text && side === 'bottom') ? 24 : 8
  return {
    animation: false,
    textStyle: { fontFamily: look.font },
    grid: {
      left: RIM,
      right: RIM,
      top: ABOVE,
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
      axisLabel: {
        ...axisLabel,
        formatter: words && ((value: number) => words[value] ?? ''),
        verticalAlign: wordsBetweenLines ? 'top' : 'middle',
      },
      splitLine: { lineStyle: { color: '#ffffff0f' } },
    },
    series: seriesOf(chart, look, room),
  }
}
