/*
 * Checks the titles of the two kinds of period and the time that `timeAfter` gives for a picked
 * one. Each case sets its own time zone, since the dates are worked out in the phone's local time
 * and go wrong most easily around a clock change or New Year.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { loadTexts } from '../../i18n'
import type { PeriodHistory } from '../../platform/server/periodRecords'
import { timeAfter } from './kind'
import { kinds } from './kinds'

// The faked clock and `TZ` would otherwise carry over into the next case.
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllEnvs()
})

test.each([
  // Half past midnight on a Monday, after the start of summer time.
  ['Europe/Berlin', '2025-03-31T00:30', 'en-us', 'week', '2025-03-24', 'Last Week'],
  ['Europe/Berlin', '2025-03-31T00:30', 'en-us', 'week', '2025-03-17', 'Mar.17 - Mar.23,2025'],
  // And after its end.
  ['Europe/Berlin', '2025-10-27T00:30', 'en-us', 'week', '2025-10-20', 'Last Week'],
  ['America/New_York', '2025-11-02T23:30', 'en-us', 'week', '2025-10-20', 'Last Week'],
  // Over New Year.
  ['Europe/Berlin', '2026-01-14T08:00', 'en-us', 'week', '2025-12-29', 'Dec.29 - Jan.04,2026'],
  ['Europe/Berlin', '2026-01-14T08:00', 'ja', 'week', '2025-12-29', '2025/12/29 - 01/04'],
  ['Europe/Berlin', '2026-01-01T00:30', 'en-us', 'month', '2025-12-01', 'Last Month'],
  ['Europe/Berlin', '2026-01-01T00:30', 'en-us', 'month', '2025-11-01', 'Nov.2025'],
  ['Europe/Berlin', '2026-01-01T00:30', 'zh-cn', 'month', '2025-11-01', '2025/11'],
] as const)('in %s at %s in %s the %s from %s is "%s"', async (zone, now, language, name, startTime, title) => {
  vi.stubEnv('TZ', zone)
  await loadTexts(language)
  // The text has no offset, so it is read as local time: `TZ` must be stubbed before this line.
  vi.useFakeTimers({ now: new Date(now) })
  expect(kinds[name].title({ startTime } as PeriodHistory)).toBe(title)
})

test.each([
  ['week', '2025-03-24', '2025-03-31', '2025-04-07'],
  ['week', '2025-10-20', '2025-10-27', '2025-11-03'],
  ['week', '2025-12-29', '2026-01-05', '2026-01-12'],
  ['month', '2025-02-01', '2025-03-01', '2025-04-01'],
  ['month', '2025-10-01', '2025-11-01', '2025-12-01'],
] as const)(
  'a picked %s of %s is asked for by a time in the next one, wherever phone and bed are',
  (name, first, next, end) => {
    for (const phone of ['Pacific/Honolulu', 'Europe/Berlin', 'Pacific/Auckland']) {
      vi.stubEnv('TZ', phone)
      const asked = timeAfter(kinds[name], first)
      // These are the outermost offsets. For the week of 2025-03-24 the time must lie after
      // 2025-03-31 11:00 UTC, when the next week has begun at -11:00, and before 2025-04-06 10:00
      // UTC, when it ends at +14:00.
      for (const bed of ['-11:00', '+14:00']) {
        expect(asked).toBeGreaterThan(Date.parse(`${next}T00:00${bed}`) / 1000)
        expect(asked).toBeLessThan(Date.parse(`${end}T00:00${bed}`) / 1000)
      }
    }
  },
)
