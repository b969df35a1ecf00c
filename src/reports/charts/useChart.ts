import type { EChartsType } from 'echarts/core'
import { type Ref, watch } from 'vue'
import { bus } from '../../platform/events/bus'
import { untilDone } from '../../platform/untilDone'
import { onLeave } from '../../ui/lifetime'
import type { ChartDescription } from './chart'
import { readLook } from './look'
import { chartOption } from './option'

/** Loaded at the same time as the first report. */
const library = untilDone(() => import('./library'))

/** Calls `act` once, when the element becomes visible. Returns a function that cancels it. */
function whenSeen(element: HTMLElement, act: () => void): () => void {
  const observer = new IntersectionObserver(([{ isIntersecting }]) => {
    if (!isIntersecting) return
    observer.disconnect()
    act()
  })
  observer.observe(element)
  return () => observer.disconnect()
}

/** Draws a chart when its box becomes visible, and removes it with the screen. */
export function useChart(box: Ref<HTMLElement | null>, description: () => ChartDescription) {
  let chart: EChartsType | undefined
  let gone = false

  async function draw() {
    const { init } = await library
    if (gone || !box.value) return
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
      // The labels depend on the width.
      if (chart) draw()
    }),
  )
  onLeave(() => {
    gone = true
    chart?.dispose()
  })

  return {
    /** The value that is nearest to a point of the box, and its position. */
    placeAt(x: number): { place: number; x: number } | undefined {
      if (!chart) return
      const axis = { xAxisIndex: 0 }
      const found = chart.convertFromPixel(axis, x)
      const place = Math.min(Math.max(Math.round(found), 0), description().labels.length - 1)
      return { place, x: chart.convertToPixel(axis, place) }
    },
  }
}
