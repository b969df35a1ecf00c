/*
 * Brings the nights of the shown side through the device's road, refreshes the reports, and turns
 * the result into a message. `sync` ends the attempt before it and runs `bring` under a new one,
 * then the result picks its entry in `tell`. Some entries offer a retry, which calls `sync` again.
 * The page follows along through `running` and `problem`.
 */
import { ref } from 'vue'
import { Attempt } from '../devices/attempt'
import type { MonitorRoad, NightEnd } from '../devices/families/monitorRoad'
import type { BoundDevice } from '../devices/kinds/boundDevice'
import { isR645W } from '../devices/kinds/predicates'
import { getDeviceConfig } from '../devices/kinds/registry'
import { t } from '../i18n'
import { ask } from '../ui/alerts/ask'
import { explainConnection, offerSyncAgain } from '../ui/alerts/deviceQuestions'
import { toast } from '../ui/components/toast'
import { onLeave } from '../ui/lifetime'
import type { BedSides } from './useBedSides'
import type { LatestReports } from './useLatestReports'

/** Brings the night on the user's side of the bed to the server, and tells what became of it. */
export function useReportSync(
  { deviceType }: BoundDevice,
  road: MonitorRoad | undefined,
  sides: BedSides,
  reports: Pick<LatestReports, 'isNew' | 'refresh'>,
) {
  const running = ref(false)
  /** Why there is no report of the night. */
  const problem = ref('')
  let attempt = new Attempt()
  // Reads the variable only on leaving, so it ends the latest attempt and not the first one.
  onLeave(() => attempt.end())

  async function offerRetry() {
    if (await offerSyncAgain()) sync()
  }

  const tell: Record<NightEnd, () => unknown> = {
    brought: () => toast(t('sync_success')),
    tooShort: () => {
      problem.value = t('monitor_too_short_content')
    },
    noReport: () => ask({ title: 'no_latest_report', content: 'no_report_1' }),
    onTheWay: offerRetry,
    monitorAway: getDeviceConfig(deviceType).twoSided ? () => explainConnection(deviceType) : offerRetry,
    serverAway: isR645W(deviceType) ? () => toast(t('login_fail')) : offerRetry,
  }

  // The reports are refreshed after the nights were brought, since `isNew` must be read from the
  // new state. A failed refresh counts as 'serverAway', even if the monitor gave its nights.
  async function bring({ bringNights }: MonitorRoad): Promise<NightEnd> {
    const end = await attempt.until(bringNights(attempt, sides.shown))
    if (end === 'monitorAway' || end === 'serverAway') return end
    if (!(await attempt.until(reports.refresh()))) return 'serverAway'
    // The monitor may have brought the night by itself, since the page was shown last.
    return end === 'tooShort' && reports.isNew.value ? 'brought' : end
  }

  async function sync() {
    if (!road) return
    attempt.end()
    attempt = new Attempt()
    problem.value = ''
    running.value = true
    const end = await bring(road)
    running.value = false
    tell[end]()
  }

  return { running, problem, sync }
}
