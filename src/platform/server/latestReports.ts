import { day, listOf, number, type Read, record, time, zone } from '../read'

/** What the home page tells of a night. */
const night = record({
  dataDate: day,
  summary: record({ source: number, timezone: zone, recordCount: 0, errorCode: 0, deviceId: '' }),
  analysis: record({ scale: 0, startTime: time, asleepTime: 0, duration: 0 }),
})
export type LatestNight = Read<typeof night>

/** The newest reports of a user. What has no report yet comes as a sample, which its flag tells. Spelt so. */
export const latestReports = record(
  {
    /** Empty without a night. */
    lastestDayReport: listOf(night),
    lastestDayReportInvalide: false,
    lastestWeekReportInvalide: false,
    lastestMonthReportInvalide: false,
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
