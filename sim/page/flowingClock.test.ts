import { expect, test, vi } from 'vitest'
import { FlowingClock } from './flowingClock'

const HOUR = 3600_000

test('a jump fires every timer at its time, each with all that it leads to', async () => {
  const clock = new FlowingClock(0)
  const { setTimeout } = clock.timersFor(window)
  const seen: [string, number][] = []
  const note = (name: string) => seen.push([name, Math.round(clock.now() / HOUR)])
  setTimeout(async () => {
    note('first')
    await Promise.resolve()
    setTimeout(() => note('asked for by the first'), HOUR)
  }, HOUR)
  setTimeout(() => note('last'), 3 * HOUR)
  await clock.pass(8 * HOUR)
  expect(seen).toEqual([
    ['first', 1],
    ['asked for by the first', 2],
    ['last', 3],
  ])
})

test('timers end with their page, and what they throw is an error of the page', async () => {
  const clock = new FlowingClock(0)
  const reportError = vi.fn()
  const { setTimeout, setInterval, stop } = clock.timersFor({ reportError } as unknown as Window)
  const error = new Error('in a timer')
  const later = vi.fn()
  setTimeout(() => {
    throw error
  }, HOUR)
  setInterval(later, 2 * HOUR)
  await clock.pass(5 * HOUR)
  expect(reportError).toHaveBeenCalledWith(error)
  stop()
  await clock.pass(5 * HOUR)
  expect(later).toHaveBeenCalledTimes(2)
})

test('a jump may be longer than any timer', async () => {
  const clock = new FlowingClock(0)
  await clock.pass(30 * 24 * HOUR)
  expect(clock.now()).toBeGreaterThanOrEqual(30 * 24 * HOUR)
})
