import { ref, shallowRef } from 'vue'
import { endNight, SERVER_WORK } from '../../devices/history/endNight'
import { recentDay } from '../../devices/history/nightDate'
import { getLastReportSummery } from '../../devices/history/reportMark'
import { getProductName } from '../../devices/kinds/display'
import { getDeviceConfig } from '../../devices/kinds/registry'
import { getSleepAidAndMonitorDevice } from '../../devices/scene/roles'
import { t } from '../../i18n'
import type { DailyReport } from '../../platform/server/reportRecords'
import { toast } from '../../ui/components/toast'
import { onLeave, wait } from '../../ui/lifetime'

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
  const left = new AbortController()
  onLeave(() => left.abort())

  async function showNewest() {
    if ((await getLastReportSummery()) === undefined) return toast(t('login_fail'))
    if (left.signal.aborted) return
    const shown = await load()
    if (shown && !recentDay(shown.history)) problem.value = noReport()
  }

  async function sync(shownSide: number) {
    const [, monitor] = getSleepAidAndMonitorDevice()
    if (!getDeviceConfig(monitor.deviceType).tcpApi) return
    syncing.value = true
    const end = await endNight(monitor, shownSide, left.signal)
    if (end === 'uploaded') await wait(SERVER_WORK)
    if (left.signal.aborted) return
    if (end === 'tooShort') problem.value = { text: t('monitor_too_short_content') }
    else if (end === 'unreachable') {
      problem.value = { link: t('not_connect', { value: getProductName(monitor.deviceType) }) }
    } else await showNewest()
    syncing.value = false
  }

  return { syncing, problem, sync }
}
