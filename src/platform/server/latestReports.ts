import { day, flag, listOf, number, or, type Read, type Reader, record, time, zone } from '../read'
import { nightOf } from '../time/timeOfDay'

const parts = record({
  dataDate: or(day, ''),
  summary: record({ source: 0, timezone: zone, recordCount: 0, errorCode: 0, deviceId: '' }),
  analysis: record({ scale: 0, startTime: or(time, 0), asleepTime: 0, duration: 0 }),
})
/** What the home page tells of a night. A short one may have no analysis, which alone knows when it began: 0 without. */
export type LatestNight = Read<typeof parts>

const night: Reader<LatestNight> = (given) => {
  const told = parts(given)
  if (!told) return undefined
  const { dataDate, summary, analysis } = told
  const recordCount = summary.recordCount || analysis.asleepTime + analysis.duration
  if (!recordCount) return undefined
  const date = dataDate || (analysis.startTime ? nightOf(analysis.startTime, summary.timezone) : '')
  return { ...told, dataDate: date, summary: { ...summary, recordCount } }
}

/** The newest reports of a user. What has no report yet comes as a sample, which its flag tells. Spelt so. */
export const latestReports = record(
  {
    /** Empty without a night. */
    lastestDayReport: listOf(night),
    lastestDayReportInvalide: flag,
    lastestWeekReportInvalide: flag,
    lastestMonthReportInvalide: flag,
  },
  {
    /** `time`: a moment of the week's first day. */
    lastestWeekReport: record({ score: number, time }),
    /** `pos`: 1 is January. */
    lastestMonthReport: record({ score: number, year: number, pos: number }),
  },
)
export type LatestReportSummary = Read<typeof latestReports>

/** When the newest report begins; an account without a night has none. */
export const newestReport = record({}, { originStartTime: time })
