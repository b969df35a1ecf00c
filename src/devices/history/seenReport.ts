import { time } from '../../platform/read'
import { local } from '../../platform/storage/local'

interface NightId {
  userId: number | string
  deviceId: string
  startTime: number
}

const key = ({ userId, deviceId }: Omit<NightId, 'startTime'>) => `newReport_${userId}_${deviceId}`

/** The start of the newest night whose report was opened, in epoch seconds; 0 without one. */
export const seenReport = (of: Omit<NightId, 'startTime'>) => time(local.get(key(of))) ?? 0

/** The home page marks newer reports as new. */
export function markSeen(night: NightId) {
  if (night.startTime > seenReport(night)) local.set(key(night), night.startTime)
}
