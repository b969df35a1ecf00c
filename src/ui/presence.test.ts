/*
 * Checks for how long a user counts as having just come, with waiting for the server left out.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { MS_PER_MINUTE } from '../platform/time/units'
import { hasJustCome, noteComing } from './presence'

afterEach(() => void vi.useRealTimers())

test.each([
  ['just now', 0, 0, true],
  ['two minutes ago', 2, 0, false],
  ['ten minutes ago, and has waited for the server until now', 10, 10, true],
  ['ten minutes ago, and has waited one of them', 10, 1, false],
  ['hours ago, and the server is back now', 240, 240, false],
  ['before the clock was set back', -480, 0, false],
])('a user who has come %s', (_, ago, waited, isJustNow) => {
  vi.useFakeTimers({ now: new Date('2024-03-09T06:30:00') })
  noteComing()
  const cameAt = Date.now()
  vi.setSystemTime(cameAt + ago * MS_PER_MINUTE)
  // Without a wait this passes 0, the default. A wait of 240 minutes is cut to 15, so the minute
  // ended long ago.
  expect(hasJustCome(waited && cameAt + waited * MS_PER_MINUTE)).toBe(isJustNow)
})
