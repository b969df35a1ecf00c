/*
 * Serves the reports of single nights, weeks and months, to the user's own pages and as shared
 * reports. Each route finds the owner, collects nights and passes a `choose` function to `night`
 * or `period`, which picks one entry and builds the answer. The page routes step forwards or
 * backwards from a given time, while the shared routes look up the entry for that time. All of
 * these searches need the lists in ascending order of time.
 */
import { nightsForKind, ownerOf, readableNights } from './readers'
import { dateText, dayOf } from './reports/calendar'
import { nightReport, summaryOf } from './reports/nightReport'
import { periodReport } from './reports/periodReport'
import { type Period, periodsOf } from './reports/periods'
import { Report } from './reports/report'
import { sampleNight } from './reports/stories'
import type { Call, Routes } from './server'

/**
 * An unknown user ends in the refusal of ownerOf, before any nights are looked up.
 */
const nightsOf = (call: Call) => call.server.nights.of(ownerOf(call).userId)

/** The report of one night. If there are no readable nights it is a sample. */
function night(call: Call, readable: Report[], choose: (all: Report[]) => Report | undefined) {
  const { userId, user, userExt } = ownerOf(call)
  const all = readable.length ? readable : [new Report(sampleNight(call.clock.now()))]
  // The sample is taken without `choose`, since its time has nothing to do with the requested one.
  // If there are real nights but none fits, `history` is empty and `demoHistory` stays false.
  const chosen = readable.length ? choose(all) : all[0]
  return {
    demoHistory: !readable.length,
    currentUserId: userId,
    userExt: { timeType: userExt.timeType, temperatureType: userExt.temperatureType },
    userInfo: { gender: user.gender },
    history: chosen ? [nightReport(chosen, all, userId, call.header['accept-language'])] : [],
  }
}

/** The report of one finished week or month. */
function period(call: Call, readable: Report[], name: 'week' | 'month', choose: (all: Period[]) => Period | undefined) {
  // The clock runs in milliseconds, the reports in seconds.
  const all = periodsOf(readable, name, call.clock.now() / 1000)
  const chosen = choose(all)
  // This also covers an empty list, so the first and last period below exist.
  if (!chosen) return []
  const bounds = { minStarttime: all[0].begin, maxStarttime: all[all.length - 1].begin }
  return [{ ...periodReport(chosen, call.fields.lang), ...bounds }]
}

const asked = ({ fields }: Call) => Number(fields.startTime)

/** A shared report names its period by any time in it. */
const sharedPeriod = (call: Call, name: 'week' | 'month') => ({
  historyData: period(call, nightsOf(call), name, (all) => all.findLast(({ begin }) => begin <= asked(call))),
})

/** Requests that the page sends itself, not through the phone. */
export const reportRoutes: Routes = {
  'GET /pro/data/history/h5/query': (call) =>
    night(call, nightsForKind(call), (all) =>
      call.fields.order === '1'
        ? all.find(({ startTime }) => startTime > asked(call))
        : all.findLast(({ startTime }) => startTime < asked(call)),
    ),
  'GET /pro/data/history/h5/weekMonth': (call) => ({
    userInfo: { gender: ownerOf(call).user.gender },
    historyData: period(call, readableNights(call), call.fields.type === '2' ? 'month' : 'week', (all) =>
      call.fields.order === '1'
        ? // After the newest period it is returned again.
          (all.find(({ begin }) => begin > asked(call)) ?? all.at(-1))
        : all.findLast(({ end }) => end < asked(call)),
    ),
  }),

  'GET /pro/data/dataShare/daily': {
    open: true,
    // Unlike the page query, this includes a night that starts exactly at the requested time. With
    // nights at 100 and 200, a request for 200 gives the second one here, but the first one there.
    work: (call) => night(call, nightsOf(call), (all) => all.findLast(({ startTime }) => startTime <= asked(call))),
  },
  'GET /pro/data/dataShare/week': { open: true, work: (call) => sharedPeriod(call, 'week') },
  'GET /pro/data/dataShare/month': { open: true, work: (call) => sharedPeriod(call, 'month') },

  'GET /pro/data/history/h5/score': {
    open: true,
    work(call) {
      const { startTime, endTime, timezone } = call.fields
      // Number of the local day. With a time of 82,800 and a timezone of 7,200 the sum is 90,000,
      // which is already day 1. Both limits count as part of the range.
      const day = (time: string) => Math.floor((Number(time) + Number(timezone)) / 86_400)
      return nightsOf(call)
        .filter(({ night }) => dayOf(night.summary) >= day(startTime) && dayOf(night.summary) <= day(endTime))
        .map((report) => {
          const { recordCount, errorCode, startTime } = summaryOf(report, 0)
          const { scale: score, flaginvalid } = report.analysis
          return { date: dateText(dayOf(report.night.summary)), score, recordCount, errorCode, startTime, flaginvalid }
        })
    },
  },
  'GET /pro/data/history/h5/cal4WeekMonth': {
    open: true,
    work(call) {
      const { weekMonth, minYear, maxYear } = call.fields
      const periods = periodsOf(nightsOf(call), weekMonth === '2' ? 'month' : 'week', call.clock.now() / 1000)
      const starts = periods.map(({ first }) => dateText(first, '/'))
      // This relies on dateText putting a year of four digits first.
      const year = (date: string) => Number(date.slice(0, 4))
      const asked = starts.filter((date) => year(date) >= Number(minYear) && year(date) <= Number(maxYear))
      return { cals: asked.map((startTime) => ({ startTime })) }
    },
  },
}
