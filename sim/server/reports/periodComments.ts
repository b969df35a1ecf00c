/*
 * Condenses the nights of a period into a few figures and a word for each subject. The grades use
 * the rounded figures, so the word fits the number sent with it: 419.6 minutes become 420 and
 * count as sufficient. Without nights the averages are 0.
 */
import type { Analysis } from './analysis'
import { clockText } from './calendar'
import { grade } from './grade'
import { average } from './minutes'
import type { Report } from './report'

export const round = (value: number, digits = 0) => Math.round(value * 10 ** digits) / 10 ** digits

/** Minutes since noon. So times before and after midnight have a correct average. */
const fromNoon = (report: Report, minute: number) => (report.clockAt(minute) + 720) % 1440

/** The hour after midnight is written as 24. */
const averageClock = (values: number[]) => clockText(Math.round(average(values)) + 720).replace(/^00/, '24')

/** The comments on a week or a month: for each subject a grade, and the figures behind it. */
export function periodComments(reports: Report[]) {
  const nights = reports.map(({ analysis }) => analysis)
  const mean = (read: (night: Analysis) => number, digits = 0) => round(average(nights.map(read)), digits)
  // Counted from noon, 23:00 is 660 and 1:00 is 780. Their average of 720 is midnight, which
  // averageClock writes as "24:00"; counted from midnight the average would be noon.
  const starts = reports.map((report) => fromNoon(report, report.analysis.asleepTime))
  const ends = reports.map((report) => fromNoon(report, report.analysis.asleepTime + report.analysis.duration))
  const avgVal = mean(({ duration }) => duration)
  const avgEfficiency = mean(({ mdWakeSleepPerc }) => 100 - mdWakeSleepPerc)
  const wakeup = mean(({ wakings }) => wakings, 1)
  const avgAhi = mean(({ ahIndex }) => ahIndex, 1)
  // A night without a measured rate has 0 and is left out, so 60, 0 and 64 give 62.
  const rate = (read: (night: Analysis) => number) => round(average(nights.map(read).filter((value) => value > 0)))
  const avgHeartRate = rate(({ avgHeartRate }) => avgHeartRate)
  const avgBreathRate = rate(({ avgBreathRate }) => avgBreathRate)
  // The type parameter keeps the exact fields of each state, which periodReport reads again for
  // its own averages.
  const comment = <State extends object>(evaluate: string, state: State) => ({ evaluate, state })
  // Bedtimes are irregular when the earliest and the latest are more than 90 minutes apart;
  // exactly 90 is still regular. lackSleep has a stricter limit than the grade: 400 minutes are
  // graded as lack but not counted there.
  return {
    sleepTimeComment: comment(grade(avgVal, { 0: 'lack', 420: 'sufficient', 540: 'excess' }), {
      avgVal,
      lackSleep: nights.filter(({ duration }) => duration < 360).length,
    }),
    sleepEfficiencyComment: comment(grade(avgEfficiency, { 0: 'bad', 80: 'good', 90: 'superb' }), {
      avgEfficiency,
      avgDeepSleep: mean(({ mdDeepSleepPerc }) => mdDeepSleepPerc),
    }),
    sleepRegularComment: comment(Math.max(...starts) - Math.min(...starts) > 90 ? 'irregular' : 'regular', {
      avgStartTime: averageClock(starts),
      avgGetUpTime: averageClock(ends),
    }),
    sleepBreakUpComment: comment(wakeup > 3 ? 'more' : 'normal', {
      wakeup,
      outOfBed: mean(({ outOfBedCount }) => outOfBedCount, 1),
    }),
    ahiComment: comment(grade(avgAhi, { 0: 'normal', 5: 'low', 15: 'mid', 30: 'height' }), { avgAhi }),
    heartRateComment: comment(grade(avgHeartRate, { 0: 'low', 45: 'normal', 101: 'height' }), { avgHeartRate }),
    breathRateComment: comment(grade(avgBreathRate, { 0: 'low', 12: 'normal', 23: 'height' }), { avgBreathRate }),
  }
}
