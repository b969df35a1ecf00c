import type { ChartDescription, Scale } from './chart'

type Values = ChartDescription['values']

const highest = (...lists: Values[]) => Math.max(0, ...lists.flat().map((value) => value ?? 0))

/** For breathing events and milliseconds: two steps, up to at least 50. */
export function halfAndWhole(values: Values): Scale {
  const max = Math.max(50, Math.ceil(highest(values) / 10) * 10)
  return { min: 0, max, step: max / 2 }
}

/** For hours and percentages: five steps. */
export function fiveSteps(values: Values): Scale {
  const max = [10, 15, 25].find((end) => highest(values) <= end) ?? 100
  return { min: 0, max, step: max / 5 }
}

/** For counts: steps of whole numbers. */
export function times(...lists: Values[]): Scale {
  const most = Math.max(3, highest(...lists))
  const step = Math.ceil(most / 4)
  return { min: 0, max: Math.ceil(most / step) * step, step }
}

/** At least three steps. */
export const threeSteps = (values: Values, step: number): Scale => ({
  min: 0,
  max: Math.max(3, Math.ceil(highest(values) / step)) * step,
  step,
})
