import { ref, shallowRef, watch } from 'vue'
import { markSeen } from '../../devices/history/seenReport'
import { getSleepAidAndMonitorDevice } from '../../devices/scene/roles'
import { useRoot } from '../../devices/store/root'
import { t } from '../../i18n'
import type { DailyReport } from '../../platform/server/reportRecords'
import { getDailyData, getShareDaily, type ReportOrder } from '../../platform/server/reports'
import { timestamp } from '../../platform/time/clock'
import { toast } from '../../ui/components/toast'
import { onLeave, useLatest } from '../../ui/lifetime'

/** Milliseconds after which the page is free again, whether or not the answer came. */
const PATIENCE = 15_000

/** The night that the page shows, of whoever it shows at that moment. */
export function useNight(userId: () => string) {
  const store = useRoot()
  const latest = useLatest()
  const report = shallowRef<DailyReport>()
  /** Why there is none. */
  const missing = ref<'failure' | 'noReport'>()
  const failure = ref('')
  const loading = ref(false)
  let timer: ReturnType<typeof setTimeout> | undefined

  function question(startTime: number, order: ReportOrder) {
    if (!store.cookie.sid) return getShareDaily(userId(), startTime)
    const [, { deviceType }] = getSleepAidAndMonitorDevice()
    return getDailyData({ userId: userId(), startTime, order, deviceType })
  }

  function fail(message: string) {
    loading.value = false
    if (report.value) return toast(t('login_fail'))
    missing.value = 'failure'
    failure.value = message
  }

  /** Shows another night: the newest one when nothing else is said. Answers the one that came. */
  async function load(startTime = timestamp(), order: ReportOrder = 0): Promise<DailyReport | undefined> {
    clearTimeout(timer)
    timer = setTimeout(() => fail(t('login_fail')), PATIENCE)
    loading.value = true
    let shown: DailyReport | undefined
    await latest(question(startTime, order), (answer) => {
      clearTimeout(timer)
      if (!answer.ok) return fail(answer.message)
      loading.value = false
      shown = report.value = answer.data
      missing.value = shown ? undefined : 'noReport'
      if (!shown || shown.demoHistory) return
      const { summary, analysis } = shown.history
      // The home page knows a night by the start of its analysis; the summary may begin earlier.
      markSeen({ ...summary, startTime: analysis.startTime })
    })
    return shown
  }

  watch(
    userId,
    () => {
      // Nobody takes another sleeper's night for this one's.
      report.value = undefined
      missing.value = undefined
      load()
    },
    { immediate: true },
  )
  onLeave(() => clearTimeout(timer))
  return { report, missing, failure, loading, load }
}
