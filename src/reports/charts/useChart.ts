import type { EChartsType } from 'echarts/core'
import { type Ref, watch } from 'vue'
import { bus } from '../../platform/events/bus'
import { onLeave } from '../../ui/lifetime'
import type { ChartDescription } from './chart'
import { readLook } from './look'
import { chartOption } from './option'

/** Arrives while the first report is on its way. */
const library = import('./library')

/** Acts once the element can be seen; the page itself stands by then. Answers the undo. */
function whenSeen(element: HTMLElement, act: () => void): () => void {
  const observer = new IntersectionObserver(([{ isIntersecting }]) => {
    if (!isIntersecting) return
    observer.disconnect()
    act()
  })
  observer.observe(element)
  return () => observer.disconnect()
}

/** Draws a chart into its box as soon as somebody can see it, and takes it away with its screen. */
export function useChart(box: Ref<HTMLElement | null>, description: () => ChartDescription) {
  let chart: EChartsType | undefined
  let gone = false

  /** A night may lack what a chart is made of. The library can't draw that. */
  const isEmpty = () => !description().values.length

  async function draw() {
    const { init } = await library
    if (gone || !box.value) return
    if (isEmpty()) return chart?.clear()
    chart ??= init(box.value)
    chart.setOption(chartOption(description(), readLook(box.value), [chart.getWidth(), chart.getHeight()]), true)
  }

  watch(
    [box, description],
    ([element], _, onCleanup) => {
      if (element) onCleanup(whenSeen(element, draw))
    },
    { flush: 'post' },
  )
  onLeave(
    bus.on('resize', () => {
      chart?.resize()
      // Another width has room for other times.
      if (chart) draw()
    }),
  )
  onLeave(() => {
    gone = true
    chart?.dispose()
  })

  return {
    /** The place nearest to a point of the box, and where it lies. */
    placeAt(x: number): { place: number; x: number } | undefined {
      if (!chart || isEmpty()) return
      const axis = { xAxisIndex: 0 }
      const found = chart.convertFromPixel(axis, x)
      const place = Math.min(Math.max(Math.round(found), 0), description().labels.length - 1)
      return { place, x: chart.convertToPixel(axis, place) }
    },
  }
}
