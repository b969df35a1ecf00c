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
import { bus } from '../../platform/events/bus'
import type { DailyReport } from '../../platform/server/reportRecords'
import { offerSyncAgain, withdrawSyncAgain } from '../../ui/alerts/deviceQuestions'
import { toast } from '../../ui/components/toast'
import { onLeave } from '../../ui/lifetime'

interface Problem {
  text?: string
  /** The text of the link to the help page. */
  link?: string
}

export const noReport = (): Problem => ({ text: t('sleep_report_fail1'), link: t('sleep_report_fail2') })

/**
 * Syncs last night from the user's monitor, and shows it. `renew` shows the newest night, unless the user reads another
 * one.
 */
export function useNightSync(renew: () => Promise<DailyReport | undefined>) {
  const syncing = ref(false)
  const problem = shallowRef<Problem>()
  const attempt = new Attempt()
  onLeave(() => attempt.end())
  /** The start of the newest report at the time when the sync has failed. */
  let known = 0

  async function tell(end: NightEnd, monitor: DeviceKindCode, { link }: Monitor) {
    const { clipOn } = getDeviceConfig(monitor)
    /** The monitor is connected, but has refused. */
    const isRefused = end === 'monitorAway' && isOverBluetooth(monitor) && link.state === 'connected'
    if (end === 'serverAway') return toast(t('login_fail'))
    if (end === 'nothingNew') return toast(t('no_new_report'))
    if (end === 'tooShort')
      problem.value = { text: t(clipOn ? 'pinorlet_monitor_too_short' : 'monitor_too_short_content') }
    if (end === 'monitorAway') problem.value = { link: t('not_connect', { value: getProductName(monitor) }) }
    if (end === 'noReport' || isRefused) problem.value = noReport()
    if (end === 'brought') await show()
  }

  async function show() {
    const shown = await attempt.until(renew())
    if (shown && !recentDay(shown.history)) problem.value = noReport()
  }

  /** Shows a night that arrives after the sync has failed. */
  async function noteNight() {
    await attempt.until(getLastReportSummery())
    if (syncing.value || reportMark() <= known) return
    known = reportMark()
    withdrawSyncAgain()
    await show()
  }

  async function sync(shownSide: number) {
    const [, monitor] = getSleepAidAndMonitorDevice()
    const controls = controlsOf(monitor)?.monitor
    // Pillows that list their waiting nights are synced on the home page.
    if (!controls || controls.waitingNights) return
    syncing.value = true
    const end = await attempt.until(controls.bringNights(attempt, shownSide))
    await tell(end, monitor.deviceType, controls)
    syncing.value = false
    if (end !== 'onTheWay' && end !== 'serverAway') return
    known = reportMark()
    const stop = controls.followNights?.(noteNight)
    if (stop) attempt.onEnd(stop)
    // Without a network the phone doesn't hear that the night has arrived.
    attempt.onEnd(bus.on('network', (isThere) => isThere && noteNight()))
    if (end === 'serverAway' || !(await offerSyncAgain())) return
    stop?.()
    sync(shownSide)
  }

  return { syncing, problem, sync }
}
