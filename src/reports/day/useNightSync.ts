import { ref, shallowRef } from 'vue'
import { Attempt } from '../../devices/attempt'
import { controlsOf } from '../../devices/capabilities/controlsOf'
import type { Monitor, NightEnd } from '../../devices/capabilities/monitor'
import { recentDay } from '../../devices/history/nightDate'
import { getLastReportSummery, reportMark } from '../../devices/history/reportMark'
import type { DeviceKindCode } from '../../devices/kinds/codes'
import { getProductName } from '../../devices/kinds/display'
import { getDeviceConfig, isOverBluetooth } from '../../devices/kinds/registry'
import { getSleepAidAndMonitorDevice } from '../../devices/scene/roles'
import { t } from '../../i18n'
import type { DailyReport } from '../../platform/server/reportRecords'
import { offerSyncAgain, withdrawSyncAgain } from '../../ui/alerts/deviceQuestions'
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
  /** When the newest report began that was there when the sync was given up. */
  let known = 0

  async function tell(end: NightEnd, monitor: DeviceKindCode, { link }: Monitor) {
    const { clipOn } = getDeviceConfig(monitor)
    /** The monitor is there, but didn't do as it was told. */
    const isRefused = end === 'monitorAway' && isOverBluetooth(monitor) && link.state === 'connected'
    if (end === 'serverAway') return toast(t('login_fail'))
    if (end === 'tooShort')
      problem.value = { text: t(clipOn ? 'pinorlet_monitor_too_short' : 'monitor_too_short_content') }
    if (end === 'monitorAway') problem.value = { link: t('not_connect', { value: getProductName(monitor) }) }
    if (end === 'noReport' || isRefused) problem.value = noReport()
    if (end === 'brought') await show()
  }

  async function show() {
    const shown = await attempt.until(load())
    if (shown && !recentDay(shown.history)) problem.value = noReport()
  }

  /** The user has read that the night isn't there, and it comes all the same. */
  async function noteNight() {
    await attempt.until(getLastReportSummery())
    if (syncing.value || reportMark() <= known) return
    known = reportMark()
    withdrawSyncAgain()
    await show()
  }

  async function sync(shownSide: number) {
    const [, monitor] = getSleepAidAndMonitorDevice()
    const road = controlsOf(monitor)?.monitor
    // Pillows that can tell which nights wait hand them over on the home page.
    if (!road || road.waitingNights) return
    syncing.value = true
    const end = await attempt.until(road.bringNights(attempt, shownSide))
    await tell(end, monitor.deviceType, road)
    syncing.value = false
    if (end !== 'onTheWay') return
    known = reportMark()
    const stop = road.followNights?.(noteNight)
    if (stop) attempt.onEnd(stop)
    if (!(await offerSyncAgain())) return
    stop?.()
    sync(shownSide)
  }

  return { syncing, problem, sync }
}
