import { time } from '../../platform/read'
import { api } from '../../platform/server/client'
import { local } from '../../platform/storage/local'
import { useRoot } from '../../store/root'

const key = () => `last_report_start_time_${useRoot().user.userId}`

/** The start of the newest report that the server is known to have, in epoch seconds; 0 without one. */
export const reportMark = () => time(local.get(key())) ?? 0

/** Loads the start of the server's newest report, and moves the mark there if it is later. */
export async function getLastReportSummery(): Promise<number | undefined> {
  const answer = await api.userLastReportSummery()
  if (!answer.ok) return undefined
  const { originStartTime: start = 0 } = answer.data
  if (start > reportMark()) local.set(key(), start)
  return start
}
