import { dateFormat } from '../../platform/time/dateFormat'
import { useRoot } from '../../store/root'
import { ask } from '../../ui/alerts/ask'

/** So many that the user is asked before they are synced. */
export const areMany = ({ length }: number[]) => length >= 15
/** The time for one night, in seconds. */
const NIGHT_TIME = 5

/** The number of days with nights. `starts`: their start times in epoch seconds. */
export const daysOf = (starts: number[]) =>
  Math.max(1, new Set(starts.map((start) => dateFormat(new Date(1000 * start), 'yyyy-MM-dd'))).size)

/**
 * Asks whether to sync many nights now. After an answer an automatic sync doesn't ask again until the next log-in, and
 * gets `undefined`.
 */
export async function confirmManyNights(starts: number[], byItself: boolean): Promise<boolean | undefined> {
  const store = useRoot()
  if (byItself && store.showSyncReportTips) return undefined
  const value2 = Math.max(1, Math.floor((NIGHT_TIME * starts.length) / 60))
  const values = { value1: daysOf(starts), value2 }
  const answer = await ask({
    title: 'tips',
    content: 'tips_sync1',
    values,
    confirm: 'sync',
    cancel: 'sync_out',
    stacked: true,
  })
  store.showSyncReportTips ||= byItself
  return answer === 'confirm'
}
