/*
 * Checks the clock's jumps and the timers that it gives to a page: order, errors, holding,
 * stopping and very long jumps. The clock also follows real time during a test, so it may be some
 * milliseconds ahead, and times are rounded or compared with bounds.
 */
import { expect, test, vi } from 'vitest'
import { MS_PER_HOUR } from '../units'
import { FlowingClock } from './flowingClock'

test('a jump fires every timer at its time, also those that an earlier one has started', async () => {
  const clock = new FlowingClock(0)
  const { setTimeout } = clock.timersFor(window)
  const seen: [string, number][] = []
  const note = (name: string) => seen.push([name, Math.round(clock.now() / MS_PER_HOUR)])
  setTimeout(async () => {
    note('first')
    // The second timer is set only after a promise. The clock must let promises finish between two
    // timers, or this one would not start from hour 1.
    await Promise.resolve()
    setTimeout(() => note('started by the first'), MS_PER_HOUR)
  }, MS_PER_HOUR)
  setTimeout(() => note('last'), 3 * MS_PER_HOUR)
  await clock.pass(8 * MS_PER_HOUR)
  expect(seen).toEqual([
    ['first', 1],
    ['started by the first', 2],
    ['last', 3],
  ])
})

test('timers stop with their page, and their errors are reported to it', async () => {
  const clock = new FlowingClock(0)
  const reportError = vi.fn()
  const { setTimeout, setInterval, stop } = clock.timersFor({ reportError } as unknown as Window)
  const error = new Error('in a timer')
  const later = vi.fn()
  setTimeout(() => {
    throw error
  }, MS_PER_HOUR)
  setInterval(later, 2 * MS_PER_HOUR)
  await clock.pass(5 * MS_PER_HOUR)
  expect(reportError).toHaveBeenCalledWith(error)
  stop()
  await clock.pass(5 * MS_PER_HOUR)
  // The interval fired at hours 2 and 4. Without the stop, hours 6 and 8 would have followed in
  // the second jump.
  expect(later).toHaveBeenCalledTimes(2)
})

test('timers that end during a phone call run after it, in their order', async () => {
  const clock = new FlowingClock(0)
  const { setTimeout, clearTimeout, hold } = clock.timersFor(window)
  const seen: string[] = []
  setTimeout(() => seen.push('second'), 2 * MS_PER_HOUR)
  setTimeout(() => seen.push('first'), MS_PER_HOUR)
  const cancelled = setTimeout(() => seen.push('cancelled'), MS_PER_HOUR)
  hold(true)
  await clock.pass(5 * MS_PER_HOUR)
  expect(seen).toEqual([])
  hold(false)
  clearTimeout(cancelled)
  // Letting go only puts the late timers back on the clock with no delay, so it has to move a
  // little before they run. They come in the order in which they ended, not in which they were
  // set.
  await clock.pass(10)
  expect(seen).toEqual(['first', 'second'])
})

test('a jump can be longer than the longest timer', async () => {
  const clock = new FlowingClock(0)
  await clock.pass(30 * 24 * MS_PER_HOUR)
  expect(clock.now()).toBeGreaterThanOrEqual(30 * 24 * MS_PER_HOUR)
})

test('after a stopped jump the clock continues from the time that it has reached', async () => {
  const clock = new FlowingClock(0)
  const later = vi.fn()
  clock.setTimeout(() => clock.stop(), MS_PER_HOUR)
  clock.setTimeout(later, 2 * MS_PER_HOUR)
  await clock.pass(30 * 24 * MS_PER_HOUR)
  expect(later).not.toHaveBeenCalled()
  await clock.pass(2 * MS_PER_HOUR)
  expect(later).toHaveBeenCalled()
  // About 1 hour plus 2. The days left over from the stopped jump must not be made up for.
  expect(clock.now()).toBeLessThan(4 * MS_PER_HOUR)
})
