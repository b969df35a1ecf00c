import type { LatestNight } from '../../platform/server/latestReports'
import type { DailyHistoryEntry } from '../../platform/server/reportRecords'
import { clockAt } from '../../platform/time/timeOfDay'

/** Minutes. */
export const THREE_HOURS = 180
/** The server's error code for a night with too little data. */
export const TOO_LITTLE_DATA = 51

/** `short`: a record that is too short for a sleep report, and only shows when the monitor was on. */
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

/** Replaces 0 and 255, with which a sensor means "no value", by `null`. */
export const measured = (values: number[]) => values.map((value) => (value > 0 && value < 255 ? value : null))
