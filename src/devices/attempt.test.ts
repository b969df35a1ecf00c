/*
 * Lets time pass or sets the clock back, then reads `isInTime()` to see whether an attempt that
 * was idle too long loses its right to go on.
 */
import { expect, test, vi } from 'vitest'
import { openWorld, pass } from '../../tests/world'
import { MS_PER_HOUR, MS_PER_MINUTE } from '../platform/time/units'
import { Attempt } from './attempt'

test.each<[what: string, isInTime: boolean, happen: (attempt: Attempt) => Promise<void>]>([
  [
    'each step takes three minutes',
    true,
    async (attempt) => {
      for (let step = 0; step < 5; step++) {
        // Called within the moment, so it renews it. Five minutes outlast the three that pass, and
        // the next call replaces the timer, so the attempt never fails.
        attempt.limit(5 * MS_PER_MINUTE)
        await pass(3 * MS_PER_MINUTE)
      }
    },
  ],
  [
    'a step comes an hour after the last one',
    false,
    async (attempt) => {
      await pass(MS_PER_HOUR)
      // The moment is over by now, so this call doesn't renew it.
      attempt.limit(MS_PER_MINUTE)
    },
  ],
  ['the clock is set back', false, async () => void vi.setSystemTime(Date.now() - MS_PER_HOUR)],
])('when %s an attempt may still do what can’t be undone: %s', async (_, isInTime, happen) => {
  openWorld()
  const attempt = new Attempt()
  await happen(attempt)
  expect(attempt.isInTime()).toBe(isInTime)
  attempt.end()
})
