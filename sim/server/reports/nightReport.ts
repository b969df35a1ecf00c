/*
 * Assembles the app's answer for one night from its analysis, its minute lists and the user's
 * other nights. The other nights supply the usual range of variability and the limits of the
 * dates. Fields are taken out by name, so a new one in the analysis or the minute lists reaches
 * the app by itself.
 */
import { modelOf } from '../../models'
import { thirdAdvice } from './advice'
import { dateText, dayOf } from './calendar'
import { INVALID } from './heart'
import { average, measured, minutesOf } from './minutes'
import type { Report } from './report'

const MONTH = 30 * 24 * 3600
/** With fewer nights there is no average. */
const MIN_NIGHTS = 5

export function summaryOf(report: Report, userId: number) {
  const { source, timezone, startTime, originStartTime, recordCount, deviceId, firmwareVers } = report.night.summary
  return {
    source,
    timezone,
    startTime,
    originStartTime: originStartTime || startTime,
    recordCount,
    errorCode: report.analysis.errorCode,
    userId,
    deviceId,
    firmwareVers,
  }
}

/** The user's heart rate variability in the last thirty days. */
function usualVariability({ analysis, startTime }: Report, all: Report[]) {
  // The window includes this night but no later one, so newer nights don't change the usual range
  // of an old one.
  const recent = all.filter((other) => other.startTime <= startTime && other.startTime > startTime - MONTH)
  // Drops 0 and 255, which stand for a night without a usable value.
  const values = recent.map(({ analysis }) => analysis.hrvRmssd).filter(measured)
  if (values.length < MIN_NIGHTS) return { hrvRmssdMean: INVALID, hrvRmssdMin: analysis.hrvRmssd, hrvRmssdMax: INVALID }
  return {
    hrvRmssdMean: Math.round(average(values)),
    hrvRmssdMin: Math.min(...values),
    hrvRmssdMax: Math.max(...values),
  }
}

/** The report of one night, as the app gets it. `all`: all nights of the user. */
export function nightReport(report: Report, all: Report[], userId: number, language?: string) {
  // The error code leaves the analysis here because it goes out in the summary.
  const { marks: _, wakings: __, errorCode: ___, ...analysis } = report.analysis
  const { snoring, eTemp, eHumidity, ...rates } = minutesOf(report.night)
  const room = modelOf(report.night.summary.source)?.notices?.includes('air')
    ? { eTemp, eHumidity }
    : { eTemp: [], eHumidity: [] }
  // `all` must not be empty and must run from oldest to newest, as its two ends supply the limits.
  return {
    dataDate: dateText(dayOf(report.night.summary)),
    minStarttime: all[0].startTime,
    maxStarttime: all[all.length - 1].startTime,
    summary: summaryOf(report, userId),
    analysis: { ...analysis, ...usualVariability(report, all) },
    detail: { startTime: report.startTime, ...rates, ...room },
    thirdAdvice: thirdAdvice(report.analysis, language),
  }
}
