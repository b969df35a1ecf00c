/*
 * Checks how nights, weeks and months are named at a given time and in a given language. Each row
 * loads its language, sets a fake clock and passes a date through one of three small helpers,
 * which build what the tested functions expect.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { loadTexts } from '../../i18n'
import type { Night } from '../../platform/server/latestReports'
import { secondsEastOfUtc } from '../../platform/time/clock'
import { monthDate, nightDate, weekDate } from './reportDates'

afterEach(() => {
  vi.useRealTimers()
})

/**
 * The bed gets the phone's own offset, so the result doesn't depend on the time zone in which the
 * tests run.
 */
const ofNight = (dataDate: string) =>
  nightDate({ dataDate, summary: { source: 38, timezone: secondsEastOfUtc() } } as Night)
/**
 * With a time but no offset the text is read as local time. A date alone would be UTC midnight,
 * which can be the day before.
 */
const ofWeek = (end: string) => weekDate(new Date(`${end}T00:00`))
const ofMonth = (month: string) => monthDate(new Date(`${month}-01T00:00`))

test.each([
  // Until six in the morning it is still the day before.
  ['2024-03-06T05:30', 'en-us', ofNight, '2024-03-05', 'Today'],
  ['2024-03-06T05:30', 'en-us', ofNight, '2024-03-04', 'Yesterday'],
  ['2024-03-06T05:30', 'en-us', ofNight, '2024-03-03', 'Mar,3'],
  ['2024-03-06T05:30', 'en-us', ofNight, '2023-09-09', 'Spt 9,2023'],
  ['2024-03-06T05:30', 'ja', ofNight, '2024-03-03', '3/3'],
  ['2024-03-06T05:30', 'ja', ofNight, '2023-09-09', '2023/9/9'],
  // On a Sunday the week that began six days before isn't finished.
  ['2024-03-10T21:30', 'en-us', ofWeek, '2024-03-10', 'Mar 04~Mar 10,2024'],
  ['2024-03-10T21:30', 'en-us', ofWeek, '2024-03-03', 'Last Week'],
  ['2024-03-11T00:30', 'en-us', ofWeek, '2024-03-09', 'Last Week'],
  ['2024-03-11T00:30', 'zh-cn', ofWeek, '2024-03-03', '2024/02/26~03/03'],
  ['2024-01-01T00:30', 'en-us', ofMonth, '2023-12', 'Last Month'],
  ['2024-01-01T00:30', 'en-us', ofMonth, '2023-11', 'Nov 2023'],
  ['2024-01-01T00:30', 'zh-tw', ofMonth, '2022-12', '2022/12'],
])('at %s in %s %o names %s "%s"', async (now, language, label, date, text) => {
  await loadTexts(language)
  vi.useFakeTimers({ now: new Date(now) })
  expect(label(date)).toBe(text)
})
