/*
 * Loads the night that the page shows and marks it as seen. `useReport` gets a loader that takes a
 * start time, an order and the shown night, and the watcher reacts to the report that comes out.
 */
import { watch } from 'vue'
import { markSeen } from '../../devices/history/seenReport'
import { getSleepAidAndMonitorDevice } from '../../devices/scene/roles'
import { t } from '../../i18n'
import { done } from '../../platform/result'
import type { DailyReport } from '../../platform/server/reportRecords'
import { getDailyData, getShareDaily } from '../../platform/server/reports'
import { useRoot } from '../../store/root'
import { toast } from '../../ui/components/toast'
import { useReport } from '../useReport'

/** The shown night of the user that the page shows. */
export function useNight(userId: () => string) {
  const store = useRoot()
  const night = useReport<DailyReport>(
    userId,
    async (startTime, order, shown) => {
      // Without a session id the shared report is asked for, by user and start time alone, so the
      // order has no effect.
      if (!store.cookie.sid) return getShareDaily(userId(), startTime)
      const {
        monitor: { deviceType },
      } = getSleepAidAndMonitorDevice()
      const answer = await getDailyData({ userId: userId(), startTime, order, deviceType })
      // Failures, nights, and an empty answer with nothing on the page go back unchanged. Only an
      // empty success while a night is shown goes on to the message.
      if (!answer.ok || answer.data || !shown) return answer
      // After the last night the shown one stays.
      toast(t('no_friend_report'))
      return done(shown)
    },
    ({ history }) => history.analysis.startTime >= history.maxStarttime,
  )
  watch(night.report, (shown) => {
    if (shown && !shown.demoHistory) markSeen(userId(), shown.history)
  })
  return night
}
