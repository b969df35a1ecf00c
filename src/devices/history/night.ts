import type { LatestNight } from '../../platform/server/latestReports'
import type { DailyHistoryEntry } from '../../platform/server/reportRecords'
import { clockAt } from '../../platform/time/timeOfDay'

/** Minutes. */
export const THREE_HOURS = 180
/** The server's number for a night of which too little was measured. */
export const TOO_LITTLE_DATA = 51

/** A short record has no sleep to judge: it only tells when the monitor was on. */
export function extentOf({ summary, analysis }: LatestNight): 'full' | 'short' | 'none' {
  const { recordCount, errorCode } = summary
  if (recordCount >= THREE_HOURS && errorCode !== TOO_LITTLE_DATA && analysis.scale !== 0) return 'full'
  return recordCount > 0 || analysis.scale === 0 ? 'short' : 'none'
}

/** The time of day of each minute in a list. */
export function minutesOf({ summary, analysis }: DailyHistoryEntry, list: unknown[]): string[] {
  const first = analysis.startTime + 60 * analysis.inbedTime
  return list.map((_, minute) => clockAt(first + 60 * minute, summary.timezone))
}

/** Nothing where a sensor answered 0 or 255, which is how it says so. */
export const measured = (values: number[]) => values.map((value) => (value > 0 && value < 255 ? value : null))
