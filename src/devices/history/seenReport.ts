import { time } from '../../platform/read'
import { local } from '../../platform/storage/local'

interface Night {
  userId: number | string
  deviceId: string
  startTime: number
}

const key = ({ userId, deviceId }: Omit<Night, 'startTime'>) => `newReport_${userId}_${deviceId}`

/** Where the newest night begins that somebody has read the report of, in epoch seconds; 0 before the first. */
export const seenReport = (of: Omit<Night, 'startTime'>) => time(local.get(key(of))) ?? 0

/** The home page marks reports that are newer. */
export function markSeen(night: Night) {
  if (night.startTime > seenReport(night)) local.set(key(night), night.startTime)
}
