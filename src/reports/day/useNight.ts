import { watch } from 'vue'
import { markSeen } from '../../devices/history/seenReport'
import { getSleepAidAndMonitorDevice } from '../../devices/scene/roles'
import { useRoot } from '../../devices/store/root'
import type { DailyReport } from '../../platform/server/reportRecords'
import { getDailyData, getShareDaily } from '../../platform/server/reports'
import { useReport } from '../useReport'

/** The night that the page shows, of whoever it shows at that moment. */
export function useNight(userId: () => string) {
  const store = useRoot()
  const night = useReport<DailyReport>(userId, (startTime, order) => {
    if (!store.cookie.sid) return getShareDaily(userId(), startTime)
    const [, { deviceType }] = getSleepAidAndMonitorDevice()
    return getDailyData({ userId: userId(), startTime, order, deviceType })
  })
  watch(night.report, (shown) => {
    if (!shown || shown.demoHistory) return
    const { summary, analysis } = shown.history
    // The home page knows a night by the start of its analysis; the summary may begin earlier.
    markSeen({ ...summary, startTime: analysis.startTime })
  })
  return night
}
