import { time } from '../../platform/read'
import type { Night } from '../../platform/server/latestReports'
import { local } from '../../platform/storage/local'

type UserId = number | string

const key = (userId: UserId, { summary }: Night) => `newReport_${userId}_${summary.deviceId}`

/** The start of the newest night of this monitor whose report was opened, in epoch seconds; 0 without one. */
export const seenReport = (userId: UserId, night: Night) => time(local.get(key(userId, night))) ?? 0

/** The home page marks newer reports as new. */
export function markSeen(userId: UserId, night: Night) {
  // Not the time in the summary, when the recording began: the night may have begun later.
  const { startTime } = night.analysis
  if (startTime > seenReport(userId, night)) local.set(key(userId, night), startTime)
}
