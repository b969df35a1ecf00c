import { day, flag, listOf, number, or, type Read, type Reader, record, time, zone } from '../read'
import { nightOf } from '../time/timeOfDay'

const parts = record({
  dataDate: or(day, ''),
  summary: record({ source: 0, timezone: zone, recordCount: 0, errorCode: 0, deviceId: '' }),
  analysis: record({ scale: 0, startTime: or(time, 0) }, { asleepTime: number, duration: number }),
})
/**
 * Minutes on record, for nights that don't tell them: at least those until the user fell asleep (`asleepTime`), and
 * those of sleep.
 */
export const leastRecorded = ({ asleepTime = 0, duration = 0 }) => asleepTime + duration

/** A night on the home page. A short one may lack its analysis, and with it the start time, which is then 0. */
export type Night = Read<typeof parts>

const night: Reader<Night> = (given) => {
  const reported = parts(given)
  if (!reported) return undefined
  const { dataDate, summary, analysis } = reported
  const recordCount = summary.recordCount || leastRecorded(analysis)
  if (!recordCount) return undefined
  const date = dataDate || (analysis.startTime ? nightOf(analysis.startTime, summary.timezone) : '')
  return { ...reported, dataDate: date, summary: { ...summary, recordCount } }
}

/**
 * The newest reports of a user. A set flag marks a sample, since there is no report yet. The spellings are the
 * server's.
 */
export const latestReports = record(
  {
    /** Empty if there is no night. */
    lastestDayReport: listOf(night),
    lastestDayReportInvalide: flag,
    lastestWeekReportInvalide: flag,
    lastestMonthReportInvalide: flag,
  },
  {
    /** `time` is on the week's first day. */
    lastestWeekReport: record({ score: number, time }),
    /** `pos`: 1 is January. */
    lastestMonthReport: record({ score: number, year: number, pos: number }),
  },
)
export type LatestReportSummary = Read<typeof latestReports>

/** The newest night, unless it is a sample. */
export const newestNight = ({ lastestDayReport: [night], lastestDayReportInvalide: isSample }: LatestReportSummary) =>
  isSample ? undefined : night

/** The start of the newest report; missing if the account has no night. */
export const newestReport = record({}, { originStartTime: time })
