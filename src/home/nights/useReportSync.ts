import { computed, ref, shallowRef } from 'vue'
import { Attempt } from '../../devices/attempt'
import type { Monitor, NightEnd } from '../../devices/capabilities/monitor'
import { isR645W } from '../../devices/kinds/predicates'
import { getDeviceConfig, isOverBluetooth } from '../../devices/kinds/registry'
import { t } from '../../i18n'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { useRoot } from '../../store/root'
import { ask } from '../../ui/alerts/ask'
import { explainConnection, offerSyncAgain, withdrawSyncAgain } from '../../ui/alerts/deviceQuestions'
import { toast } from '../../ui/components/toast'
import { onLeave, useWhileOpen } from '../../ui/lifetime'
import type { BedSides } from '../monitor/useBedSides'
import { confirmManyNights, daysOf } from './manyNights'
import type { LatestReports } from './useLatestReports'

/** With more nights the sync takes so long that the phone may lock its screen. */
const MAX_SHORT = 7
/** Results that an automatic sync doesn't report. */
const SILENT: NightEnd[] = ['noReport', 'nothingNew', 'tooShort']

/** Syncs the night of the user's side, and reports the result. */
export function useReportSync(
  { deviceType }: BoundDevice,
  controls: Monitor | undefined,
  sides: BedSides,
  expectNight: LatestReports['expectNight'],
) {
  const { twoSided, clipOn, report } = getDeviceConfig(deviceType)
  const isNearby = isOverBluetooth(deviceType)
  const running = ref(false)
  /** A sync is running, or waits for the user's answer. */
  let isBusy = false
  const isLong = ref(false)
  /** Why there is no report of the night. */
  const problem = ref('')
  const attempt = shallowRef(new Attempt())
  onLeave(() => attempt.value.end())
  const whileOpen = useWhileOpen()

  async function offerRetry(again: () => unknown) {
    if (await offerSyncAgain()) again()
  }

  async function explain(again: () => unknown) {
    // When a Bluetooth monitor is out of reach, the user was told already.
    if (isNearby && controls?.link.state !== 'connected') return
    if (isNearby && !controls?.waitingNights) {
      problem.value = t('sleep_report_fail1')
      return
    }
    if (await explainConnection(deviceType)) again()
  }

  const sayBrought = () => toast(t('sync_success'))
  /** `again` repeats the sync. */
  const tell: Record<NightEnd, (again: () => unknown) => unknown> = {
    brought: sayBrought,
    tooShort: () => {
      problem.value = t(clipOn ? 'pinorlet_monitor_too_short' : 'monitor_too_short_content')
    },
    noReport: () =>
      ask({ title: 'no_latest_report', content: report?.onPillow ? 'no_latest_report_detail1' : 'no_report_1' }),
    nothingNew: () => toast(t('no_new_report')),
    onTheWay: offerRetry,
    monitorAway: twoSided || isNearby ? explain : offerRetry,
    serverAway: isR645W(deviceType) ? () => toast(t('login_fail')) : offerRetry,
  }

  async function bring({ bringNights }: Monitor, endsNight: boolean): Promise<NightEnd> {
    const { value: own } = attempt
    const hasCome = expectNight()
    const end = await own.until(bringNights(own, sides.shown, endsNight))
    if (end === 'monitorAway' || end === 'serverAway') {
      // Some of the nights may have been uploaded before.
      if (isNearby) hasCome()
      return end
    }
    const isThere = await own.until(hasCome())
    // The phone itself has uploaded the nights, so they are on the server also if the request for the reports fails.
    if (isNearby && end === 'brought') return end
    if (isThere === undefined) return 'serverAway'
    // The night may have been uploaded before this sync.
    if (isThere) return 'brought'
    return end === 'brought' ? 'noReport' : end
  }

  /** A night may also arrive after a failed sync. */
  async function noteNight() {
    if (running.value || !(await whileOpen(expectNight()()))) return
    withdrawSyncAgain()
    problem.value = ''
    sayBrought()
  }
  if (controls?.followNights) onLeave(controls.followNights(noteNight))

  /** Whether to sync the waiting nights. After a tap on "Sync" the user reads why not. */
  async function isWanted(waitingNights: () => Promise<number[] | undefined>, byItself: boolean, endsNight: boolean) {
    const { value: own } = attempt
    const { networkState: hasNetwork } = useRoot()
    const waiting = hasNetwork ? await own.until(waitingNights()) : undefined
    if (!waiting) {
      if (!byItself) hasNetwork ? explain(sync) : toast(t('vey1_update_fail1'))
      return false
    }
    if (byItself && !waiting.length && !endsNight) return false
    isLong.value = waiting.length > MAX_SHORT
    const agrees = await own.until(confirmManyNights(waiting, byItself))
    if (agrees === false) problem.value = t('tips_sync3', { value: daysOf(waiting) })
    return agrees
  }

  /**
   * `mayEndNight`: whether this also ends the recording. Looked up late, since the user may answer a question hours after
   * it was asked.
   */
  async function sync(byItself = false, mayEndNight = () => true) {
    if (!controls || (byItself && isBusy)) return
    isBusy = true
    attempt.value.end()
    attempt.value = new Attempt()
    running.value = false
    if (!byItself) problem.value = ''
    const { waitingNights } = controls
    running.value = !waitingNights || !!(await isWanted(waitingNights, byItself, mayEndNight()))
    if (running.value) problem.value = ''
    const end = running.value ? await bring(controls, mayEndNight()) : undefined
    isBusy = running.value = false
    if (end && !(byItself && SILENT.includes(end))) tell[end](() => sync(false, mayEndNight))
  }

  /** The text of the link to the reasons, for problems that don't name them. */
  const help = computed(() => (problem.value === t('sleep_report_fail1') ? t('sleep_report_fail2') : undefined))

  const progress = computed(() => ({
    text: t(isLong.value ? 'Synchronizing_report' : 'sync_report_data'),
    percent: Math.floor(attempt.value.shown.percent),
  }))

  return { running, problem, help, sync, progress }
}
