/*
 * Checks the titles of nights and the written dates against a faked clock, with UTC as the phone's
 * zone whatever the machine's own is. Each test loads its language before it asks for a title.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { testNight } from '../../../tests/testNight'
import { loadTexts } from '../../i18n'
import { dateTitle, monthTitle, nightTitle } from './nightDate'

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubEnv('TZ', 'UTC')
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllEnvs()
})

const titleOf = (dataDate: string, source = 38, more = {}) => {
  const report = testNight({ summary: { source } })
  return nightTitle({ ...report, history: { ...report.history, dataDate }, ...more }, true)
}

test('a night counts as today’s until six in the morning, in the bed’s time zone', async () => {
  await loadTexts('en-us')
  // 05:00 in Shanghai, the evening before in UTC, which is the phone's zone.
  vi.setSystemTime('2024-05-02T21:00:00Z')
  // The slashes in the first date make no difference, since the parts are cut out by their
  // position.
  expect(['2024/05/02', '2024-05-01', '2024-04-30'].map((date) => titleOf(date))).toEqual([
    'Today',
    'Yesterday',
    'Apr.30,2024',
  ])
  // Now it is 06:00 in Shanghai, so the same night has become yesterday's.
  vi.setSystemTime('2024-05-02T22:00:00Z')
  expect(titleOf('2024-05-02')).toBe('Yesterday')
  // For the clip-on monitor the phone's time zone counts.
  expect(titleOf('2024-05-02', 10)).toBe('Today')
  // The sample flag is looked at before the date, which would give "Yesterday" here.
  expect(titleOf('2024-05-02', 38, { demoHistory: true })).toBe('Simulation Data')
})

test.each([
  ['en-us', 'Mar.05,2024', 'Mar.2024'],
  ['de', 'Mär 05,2024', 'Mär 2024'],
  // Japanese months are only numbers.
  ['ja', '2024/03/05', '2024/03'],
])('dates in %s', async (language, date, month) => {
  // "Mar." ends with a full stop, so the day follows directly; "Mär" gets a blank.
  await loadTexts(language)
  expect([dateTitle('2024-03-05'), monthTitle('2024-03-05')]).toEqual([date, month])
})
