import type { ChartDescription, Mark, Scale } from './chart'

export const whole = (value: number) => String(Math.round(value))

/** Marks the highest and the lowest value with their numbers. Close to the axis the number is above its dot. */
export function extremes(values: ChartDescription['values'], { min, max }: Scale, say = whole): Mark[] {
  const known = values.filter((value) => value !== null)
  if (!known.length) return []
  const [lowest, highest] = [Math.min(...known), Math.max(...known)]
  const hasRoomBelow = lowest - min > 0.15 * (max - min)
  const top: Mark = { place: values.lastIndexOf(highest), text: say(highest), side: 'top' }
  if (lowest === highest) return [top]
  return [top, { place: values.lastIndexOf(lowest), text: say(lowest), side: hasRoomBelow ? 'bottom' : 'top' }]
}
