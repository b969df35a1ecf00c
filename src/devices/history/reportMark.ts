import { time } from '../../platform/read'
import { api } from '../../platform/server/client'
import { local } from '../../platform/storage/local'
import { useRoot } from '../store/root'

const key = () => `last_report_start_time_${useRoot().user.userId}`

/** When the newest report that is known to be on the server begins, in epoch seconds; 0 before the first. */
export const reportMark = () => time(local.get(key())) ?? 0

/** Asks when the server's newest report begins, and moves the mark there if that is later. */
export async function getLastReportSummery(): Promise<number | undefined> {
  const answer = await api.userLastReportSummery()
  if (!answer.ok) return undefined
  const { originStartTime: start = 0 } = answer.data
  if (start > reportMark()) local.set(key(), start)
  return start
}
