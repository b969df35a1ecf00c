import { ref } from 'vue'
import { endNight, SERVER_WORK } from '../devices/history/endNight'
import { reportMark } from '../devices/history/reportMark'
import type { BoundDevice } from '../devices/kinds/boundDevice'
import { isR645W } from '../devices/kinds/predicates'
import { getDeviceConfig } from '../devices/kinds/registry'
import { t } from '../i18n'
import { ask } from '../ui/alerts/ask'
import { explainConnection } from '../ui/alerts/deviceQuestions'
import { toast } from '../ui/components/toast'
import { onLeave, useLatest, wait } from '../ui/lifetime'
import type { BedSides } from './useBedSides'
import type { LatestReports } from './useLatestReports'

/** Milliseconds that the user waits for a monitor that doesn't say whether the server has the night. */
const PATIENCE = 30_000

/** `onTheWay`: the monitor has ended the night, but the server doesn't have it yet. */
type Outcome = 'synced' | 'tooShort' | 'noReport' | 'onTheWay' | 'monitorAway' | 'serverAway'

/** Brings the night on the user's side of the bed to the server, and tells what became of it. */
export function useReportSync(device: BoundDevice, sides: BedSides, reports: Pick<LatestReports, 'isNew' | 'refresh'>) {
  const { deviceType } = device
  const running = ref(false)
  /** Why there is no report of the night. */
  const problem = ref('')
  const latest = useLatest()
  const left = new AbortController()
  onLeave(() => left.abort())
  let onTheWay = false

  async function bring(): Promise<Outcome> {
    const before = reportMark()
    const end = await endNight(device, sides.shown, left.signal, PATIENCE)
    if (end === 'unreachable') return 'monitorAway'
    if (end === 'uploaded') await wait(SERVER_WORK)
    // Asked again, the monitor speaks of the next night, which has just begun.
    onTheWay = end === 'late' || (onTheWay && end !== 'uploaded')
    if (!(await reports.refresh())) return 'serverAway'
    if (reportMark() > before) {
      onTheWay = false
      return 'synced'
    }
    if (onTheWay) return 'onTheWay'
    if (end === 'uploaded') return 'noReport'
    // The monitor uploads a night by itself when the sleeper gets up.
    return reports.isNew.value ? 'synced' : 'tooShort'
  }

  async function offerRetry() {
    const answer = await ask({
      title: 'sync_report_failed',
      content: 'syn_data_fail',
      confirm: 'sync_out',
      cancel: 'retry',
      advised: 'cancel',
    })
    if (answer === 'cancel') sync()
  }

  const tell: Record<Outcome, () => unknown> = {
    synced: () => toast(t('sync_success')),
    tooShort: () => {
      problem.value = t('monitor_too_short_content')
    },
    noReport: () => ask({ title: 'no_latest_report', content: 'no_report_1' }),
    onTheWay: offerRetry,
    monitorAway: getDeviceConfig(deviceType).twoSided ? () => explainConnection(deviceType) : offerRetry,
    serverAway: isR645W(deviceType) ? () => toast(t('login_fail')) : offerRetry,
  }

  function sync() {
    problem.value = ''
    running.value = true
    latest(bring(), (outcome) => {
      running.value = false
      tell[outcome]()
    })
  }

  return { running, problem, sync }
}
