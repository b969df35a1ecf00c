import type { ChartDescription, Mark } from './chart'

/** Marks the highest and the lowest value with their numbers. Close to the axis the number is above its dot. */
export function extremes(values: ChartDescription['values'], { min, max }: ChartDescription['scale']): Mark[] {
  const known = values.filter((value) => value !== null)
  if (!known.length) return []
  const [lowest, highest] = [Math.min(...known), Math.max(...known)]
  const hasRoomBelow = lowest - min > 0.15 * (max - min)
  const top: Mark = { place: values.lastIndexOf(highest), text: String(Math.round(highest)), side: 'top' }
  if (lowest === highest) return [top]
  return [
    top,
    { place: values.lastIndexOf(lowest), text: String(Math.round(lowest)), side: hasRoomBelow ? 'bottom' : 'top' },
  ]
}
