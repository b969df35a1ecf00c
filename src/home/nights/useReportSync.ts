import { computed, ref, shallowRef, watch } from 'vue'
import { Attempt } from '../../devices/attempt'
import { findObstacle } from '../../devices/bound/deviceList'
import { renewDevices } from '../../devices/bound/loadDevices'
import type { Monitor, NightEnd } from '../../devices/capabilities/monitor'
import { isOverBluetooth } from '../../devices/kinds/registry'
import { t } from '../../i18n'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { useRoot } from '../../store/root'
import { useSyncMessages } from '../../ui/alerts/useSyncMessages'
import { toast } from '../../ui/components/toast'
import { onLeave } from '../../ui/lifetime'
import type { BedSides } from '../monitor/useBedSides'
import { areMany, confirmManyNights, daysOf } from './manyNights'
import type { LatestReports } from './useLatestReports'

/** With more nights the sync takes so long that the phone may lock its screen. */
const MAX_SHORT = 7
/** Results that an automatic sync doesn't report. */
const SILENT: NightEnd[] = ['noReport', 'nothingNew', 'tooShort']

/** Syncs the night of the user's side, and reports the result. */
export function useReportSync(
  device: BoundDevice,
  monitor: Monitor | undefined,
  sides: BedSides,
  { newest, expectNight, hasLastNight }: Pick<LatestReports, 'newest' | 'expectNight' | 'hasLastNight'>,
) {
  const { deviceType: kind } = device
  const isNearby = isOverBluetooth(kind)
  /** A sync is running, or waits for the user's answer. */
  let isBusy = false
  /** How the last sync has failed. The user doesn't read that again when an automatic one fails the same way. */
  let failure: NightEnd | undefined
  const isLong = ref(false)
  const attempt = shallowRef(new Attempt())
  onLeave(() => attempt.value.end())
  const sayBrought = () => toast(t('sync_success'))
  /** Whether the server has a newer night than the page. */
  function hasNewNight() {
    const hasCome = expectNight()
    return hasCome()
  }
  const { syncing, problem, tell, forgetFailure, lookForNight } = useSyncMessages('home', hasNewNight, sayBrought)
  /** `again` repeats the sync. */
  const tellEnd = (end: NightEnd, again: () => unknown) => monitor && tell(end, { kind, monitor, again })
  if (monitor?.followNights) {
    onLeave(monitor.followNights(lookForNight))
    // A locked phone doesn't hear that the night has arrived, and finds it when the user returns.
    watch(newest, (_, before) => before && forgetFailure())
  }

  async function bring({ bringNights }: Monitor, endsNight: boolean): Promise<NightEnd> {
    const { value: own } = attempt
    const hasCome = expectNight()
    const end = await own.until(bringNights(own, sides.shown, { endsNight }))
    if (end === 'monitorAway' || end === 'serverAway' || end === 'tooLate') {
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
    // A pillow may have given the night before, by itself. Then nothing is missing.
    if (isNearby && end !== 'tooShort' && hasLastNight()) return 'nothingNew'
    return end === 'brought' ? 'noReport' : end
  }

  /** Whether to sync the waiting nights. After a tap on "Sync" the user reads why not. */
  async function isWanted(waitingNights: () => Promise<number[] | undefined>, byItself: boolean, endsNight: boolean) {
    const { value: own } = attempt
    const { networkState: hasNetwork } = useRoot()
    const waiting = hasNetwork ? await own.until(waitingNights()) : undefined
    if (!waiting) {
      if (!byItself) hasNetwork ? tellEnd('monitorAway', sync) : toast(t('vey1_update_fail1'))
      return false
    }
    if (byItself && !waiting.length && !endsNight) return false
    // Until the server tells whose the nights are, there is nothing to say. Then another sync begins.
    if (byItself && (await own.until(findObstacle(device)))) {
      renewDevices()
      return false
    }
    isLong.value = waiting.length > MAX_SHORT
    if (!areMany(waiting)) return true
    const agrees = await own.until(confirmManyNights(waiting, byItself))
    // The answer may come hours after the question. What it allows begins now.
    if (agrees) attempt.value = new Attempt()
    if (agrees === false) problem.value = { text: t('tips_sync3', { value: daysOf(waiting) }) }
    return agrees
  }

  /**
   * `mayEndNight`: whether this also ends the recording. Looked up late, since the user may answer a question hours
   * after it was asked. Returns the result, or `undefined` if nothing was synced. While another sync is running, an
   * automatic one does nothing, and its promise stays open: its caller goes no further.
   */
  async function sync(byItself = false, mayEndNight = () => true): Promise<NightEnd | undefined> {
    if (!monitor) return
    if (byItself && isBusy) return new Promise(() => {})
    isBusy = true
    attempt.value.end()
    attempt.value = new Attempt()
    syncing.value = false
    if (!byItself) problem.value = failure = undefined
    const { waitingNights } = monitor
    syncing.value = !waitingNights || !!(await isWanted(waitingNights, byItself, mayEndNight()))
    const end = syncing.value ? await bring(monitor, mayEndNight()) : undefined
    isBusy = syncing.value = false
    if (!end || (byItself && end === failure)) return end
    forgetFailure()
    failure = end === 'brought' ? undefined : end
    if (!byItself || !SILENT.includes(end)) tellEnd(end, () => sync(false, mayEndNight))
    return end
  }

  const progress = computed(() => ({
    text: t(isLong.value ? 'Synchronizing_report' : 'sync_report_data'),
    percent: Math.floor(attempt.value.shown.percent),
  }))

  return { syncing, problem, sync, progress }
}
