/*
 * Checks from which second a one-time alarm counts as rung, and that a repeating one doesn't.
 */
import { expect, test } from 'vitest'
import type { Alarm } from './alarms'
import { hasRung } from './times'

/**
 * `since` is in epoch seconds, while `hasRung` gets the current time in milliseconds.
 */
const alarm = (since: string, days = 0) =>
  ({ days, since: new Date(since).getTime() / 1000, hour: 7, minute: 0 }) as Alarm

// The times name no zone, so they are local: the last two rows cross a clock change only where one
// falls on those nights.
test.each([
  ['2024-03-08T22:00:10', '2024-03-09T07:00:14', false],
  ['2024-03-08T22:00:10', '2024-03-09T07:00:15', true],
  ['2024-03-08T06:59:50', '2024-03-08T07:00:56', true],
  // Switched on again in the minute in which it rang.
  ['2024-03-08T07:00:00', '2024-03-08T07:01:00', false],
  // The clocks change in the night.
  ['2024-10-26T22:00:00', '2024-10-27T06:30:00', false],
  ['2024-03-30T22:00:00', '2024-03-31T07:30:00', true],
])('an alarm for 7:00 that was set at %s has rung at %s: %o', (since, now, rung) => {
  expect(hasRung(alarm(since), new Date(now).getTime())).toBe(rung)
  expect(hasRung(alarm(since, 127), new Date(now).getTime())).toBe(false)
})
