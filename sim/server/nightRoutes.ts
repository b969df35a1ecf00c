/*
 * Takes in the app's uploads of nights and answers its questions about the newest ones. Both
 * upload routes check the whole list before anything reaches `server.nights`, and the other routes
 * only read. For the home page, `newestReports` joins the newest day report with the newest week
 * and month, and `newestPeriod` supplies a sample where no finished period has a report. Periods
 * count in seconds, while the clock counts in milliseconds.
 */
import { Refused } from '../faults'
import type { UploadedNight } from '../sleepers/night'
import { nightsForKind, readableNights } from './readers'
import { beginOf, dateText, dayOf, type SpanName, spans } from './reports/calendar'
import { summaryOf } from './reports/nightReport'
import { periodReport } from './reports/periodReport'
import { periodsOf } from './reports/periods'
import type { Report } from './reports/report'
import { readJson } from './request'
import type { Call, Routes } from './server'

/** A complete night has a breath rate for each minute. */
function isComplete({ summary, detail }: UploadedNight) {
  // The breaths may come under either name, and without both the empty list fails the check. With
  // a `recordCount` of 470, 469 breaths are too few, but more than 470 pass.
  const breaths = detail?.breathRate ?? detail?.data1 ?? []
  return summary?.startTime && summary.recordCount && breaths.length >= summary.recordCount
}

/** Stores all nights of an upload. If one is incomplete, it stores none. */
function upload(call: Call) {
  const list = readJson<UploadedNight[]>(call, 'historyList')
  // An empty list passes `every`, so it is accepted and stores nothing.
  if (!Array.isArray(list) || !list.every(isComplete)) throw new Refused(1005, 'historyList')
  for (const night of list) call.server.nights.arrive(call.account.userId, night)
}

/** The latest finished week or month with a report. Without one it returns a sample. */
function newestPeriod(call: Call, name: SpanName) {
  const now = call.clock.now() / 1000
  const period = periodsOf(readableNights(call), name, now).at(-1)
  if (period) return { isSample: false, begin: period.begin, score: periodReport(period).score, first: period.first }
  const timezone = Number(call.header['s-timezone'] ?? 0)
  // The day before the current period lies in the previous one, whose first day dates the sample.
  // In the week of 12 May that day is 11 May, which leads to 5 May.
  const current = spans[name](dayOf({ startTime: now, timezone })).first
  const { first } = spans[name](current - 1)
  return { isSample: true, begin: beginOf(first, timezone), score: 82, first }
}

function dayReport(report: Report, userId: number) {
  const { scale, startTime, asleepTime, duration } = report.analysis
  return {
    dataDate: dateText(dayOf(report.night.summary)),
    analysis: { scale, startTime, asleepTime, duration },
    summary: summaryOf(report, userId),
  }
}

/** The latest reports, for the home page. */
function newestReports(call: Call) {
  const newest = nightsForKind(call).at(-1)
  const week = newestPeriod(call, 'week')
  const month = newestPeriod(call, 'month')
  // 2025-04-01 becomes year 2025 and `pos` 4, and the day is dropped.
  const [year, pos] = dateText(month.first).split('-').map(Number)
  return {
    lastestDayReport: newest ? [dayReport(newest, Number(call.fields.userId))] : [],
    lastestWeekReport: { score: week.score, time: week.begin },
    lastestMonthReport: { score: month.score, year, pos },
    // The server spells it like this.
    lastestDayReportInvalide: !newest,
    lastestWeekReportInvalide: week.isSample,
    lastestMonthReportInvalide: month.isSample,
  }
}

export const nightRoutes: Routes = {
  'POST /pro/data/history/upload': upload,
  'POST /pro/data/history/uploadAuto': upload,
  'POST /pro/data/history/lastReport'({ account, server }) {
    const newest = server.nights.of(account.userId).at(-1)
    if (!newest) return {}
    const { originStartTime, startTime, recordCount, source } = summaryOf(newest, account.userId)
    return { originStartTime, startTime, recordCount, source }
  },
  // The server spells it like this.
  'POST /pro/data/history/getLastestDayWeekMonth': newestReports,
}
