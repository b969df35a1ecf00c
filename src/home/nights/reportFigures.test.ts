/*
 * Checks the figures of a full night, of one without the time of falling asleep, and of two short
 * ones, by merging the changes of each row into one common night.
 */
import { beforeAll, expect, test } from 'vitest'
import { loadTexts } from '../../i18n'
import type { Night } from '../../platform/server/latestReports'
import { SECONDS_PER_HOUR } from '../../platform/time/units'
import { reportFigures } from './reportFigures'

/** 22:55 in the bed's time zone. */
const startTime = Date.UTC(2024, 2, 5, 14, 55) / 1000
/**
 * Sleep begins 25 minutes after 22:55, at 23:20, and 405 minutes or 6H45M later it is 06:05.
 */
const analysis = { scale: 74, startTime, asleepTime: 25, duration: 405 }
const summary = { source: 38, timezone: 8 * SECONDS_PER_HOUR, recordCount: 435, errorCode: 0, deviceId: '38000001' }

beforeAll(() => loadTexts('en-us'))

test.each<[string, Partial<Night['summary']>, Partial<Night['analysis']>, object]>([
  ['a full night', {}, {}, { report_score: '74', time_asleep: '6H45M', sleep_period: '23:20-06:05' }],
  ['one that lacks when sleep began', {}, { asleepTime: undefined }, { report_score: '74', time_asleep: '6H45M' }],
  ['a short one', { recordCount: 45 }, {}, { bedtime: '45M', onbed_time: '22:55-23:39' }],
  [
    'a short one on a pillow',
    { recordCount: 179, source: 46 },
    {},
    { onpillow_duration: '2H59M', onpillow_time: '22:55-01:53' },
  ],
])('%s has these figures', (_, more, reported, figures) => {
  const shown = reportFigures({
    dataDate: '2024-03-05',
    analysis: { ...analysis, ...reported },
    summary: { ...summary, ...more },
  })
  // Compares by label, so the order doesn't matter, but a missing or additional figure fails.
  expect(Object.fromEntries(shown.map(({ label, value }) => [label, value]))).toEqual(figures)
})
