import { ref, shallowRef } from 'vue'
import { Attempt } from '../../devices/attempt'
import { controlsOf } from '../../devices/families/controls'
import type { NightEnd } from '../../devices/families/monitorRoad'
import { recentDay } from '../../devices/history/nightDate'
import type { DeviceKindCode } from '../../devices/kinds/codes'
import { getProductName } from '../../devices/kinds/display'
import { getSleepAidAndMonitorDevice } from '../../devices/scene/roles'
import { t } from '../../i18n'
import type { DailyReport } from '../../platform/server/reportRecords'
import { offerSyncAgain } from '../../ui/alerts/deviceQuestions'
import { toast } from '../../ui/components/toast'
import { onLeave } from '../../ui/lifetime'

interface Problem {
  text?: string
  /** Leads to the help. */
  link?: string
}

export const noReport = (): Problem => ({ text: t('sleep_report_fail1'), link: t('sleep_report_fail2') })

/** Brings last night from the user's monitor to the server and shows it. `load` shows the newest night. */
export function useNightSync(load: () => Promise<DailyReport | undefined>) {
  const syncing = ref(false)
  const problem = shallowRef<Problem>()
  const attempt = new Attempt()
  onLeave(() => attempt.end())

  async function tell(end: NightEnd, monitor: DeviceKindCode) {
    if (end === 'serverAway') return toast(t('login_fail'))
    if (end === 'tooShort') problem.value = { text: t('monitor_too_short_content') }
    if (end === 'monitorAway') problem.value = { link: t('not_connect', { value: getProductName(monitor) }) }
    if (end === 'noReport') problem.value = noReport()
    if (end !== 'brought') return
    const shown = await attempt.until(load())
    if (shown && !recentDay(shown.history)) problem.value = noReport()
  }

  async function sync(shownSide: number) {
    const [, monitor] = getSleepAidAndMonitorDevice()
    const road = controlsOf(monitor)?.monitor
    if (!road) return
    syncing.value = true
    const end = await attempt.until(road.bringNights(attempt, shownSide))
    await tell(end, monitor.deviceType)
    syncing.value = false
    if (end === 'onTheWay' && (await offerSyncAgain())) sync(shownSide)
  }

  return { syncing, problem, sync }
}
