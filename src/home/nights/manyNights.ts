import { useRoot } from '../../devices/store/root'
import { t } from '../../i18n'
import { dateFormat } from '../../platform/time/dateFormat'
import { ask } from '../../ui/alerts/ask'

/** So many nights take a while. */
const MANY = 15
/** Seconds that one takes on its way. */
const EACH = 5

/** On how many days the nights began, by their starts in epoch seconds. */
export const daysOf = (starts: number[]) =>
  Math.max(1, new Set(starts.map((start) => dateFormat(new Date(1000 * start), 'yyyy-MM-dd'))).size)

/**
 * Whoever comes back after weeks decides when the nights are fetched. Without being asked, the app asks once a login, and
 * later answers nothing.
 */
export async function agreesToWait(starts: number[], byItself: boolean): Promise<boolean | undefined> {
  if (starts.length < MANY) return true
  const store = useRoot()
  if (byItself && store.showSyncReportTips) return undefined
  store.showSyncReportTips ||= byItself
  const value2 = Math.max(1, Math.floor((EACH * starts.length) / 60))
  const content = t('tips_sync1', { value1: daysOf(starts), value2 })
  return (await ask({ title: 'tips', content, confirm: 'sync', cancel: 'sync_out', stacked: true })) === 'confirm'
}
