import { computed, ref, shallowRef } from 'vue'
import { Attempt } from '../../devices/attempt'
import type { Monitor, NightEnd } from '../../devices/capabilities/monitor'
import type { BoundDevice } from '../../devices/kinds/boundDevice'
import { isR645W } from '../../devices/kinds/predicates'
import { getDeviceConfig, isOverBluetooth } from '../../devices/kinds/registry'
import { useRoot } from '../../devices/store/root'
import { t } from '../../i18n'
import { ask } from '../../ui/alerts/ask'
import { explainConnection, offerSyncAgain, withdrawSyncAgain } from '../../ui/alerts/deviceQuestions'
import { toast } from '../../ui/components/toast'
import { onLeave, useHere } from '../../ui/lifetime'
import type { BedSides } from '../monitor/useBedSides'
import { agreesToWait, daysOf } from './manyNights'
import type { LatestReports } from './useLatestReports'

/** More nights than these take long enough for a phone to fall asleep. */
const FEW = 7
/** What a user who asked for nothing is not told. */
const SILENT: NightEnd[] = ['noReport', 'tooShort']

/** Brings the night on the user's side of the bed to the server, and tells what became of it. */
export function useReportSync(
  { deviceType }: BoundDevice,
  road: Monitor | undefined,
  sides: BedSides,
  expectNight: LatestReports['expectNight'],
) {
  const { twoSided, clipOn, report } = getDeviceConfig(deviceType)
  const isNearby = isOverBluetooth(deviceType)
  const running = ref(false)
  const isLong = ref(false)
  /** Why there is no report of the night. */
  const problem = ref('')
  const attempt = shallowRef(new Attempt())
  onLeave(() => attempt.value.end())
  const here = useHere()

  async function offerRetry() {
    if (await offerSyncAgain()) sync()
  }

  async function explain() {
    // Whoever has walked away from a monitor nearby knows it already.
    if (isNearby && road?.link.state !== 'connected') return
    if (isNearby && !road?.waitingNights) {
      problem.value = t('sleep_report_fail1')
      return
    }
    if (await explainConnection(deviceType)) sync()
  }

  const tell: Record<NightEnd, () => unknown> = {
    brought: () => toast(t('sync_success')),
    tooShort: () => {
      problem.value = t(clipOn ? 'pinorlet_monitor_too_short' : 'monitor_too_short_content')
    },
    noReport: () =>
      ask({ title: 'no_latest_report', content: report?.onPillow ? 'no_latest_report_detail1' : 'no_report_1' }),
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
    // What a phone has handed over itself is with the server, whether that tells of it or not.
    if (isNearby && end === 'brought') return end
    if (isThere === undefined) return 'serverAway'
    // The night may have come before, and the page hears of it only now.
    if (isThere) return 'brought'
    return end === 'brought' ? 'noReport' : end
  }

  /** Also a night that was given up may come. */
  async function noteNight() {
    if (running.value || !(await here(expectNight()()))) return
    withdrawSyncAgain()
    problem.value = ''
    tell.brought()
  }
  if (road?.followNights) onLeave(road.followNights(noteNight))

  async function begin(road: Monitor, byItself: boolean, endsNight: boolean) {
    running.value = true
    const end = await bring(road, endsNight)
    running.value = false
    if (!byItself || !SILENT.includes(end)) tell[end]()
  }

  /** Whoever asked for it hears what speaks against it. */
  async function isWanted(waitingNights: () => Promise<number[] | undefined>, byItself: boolean, endsNight: boolean) {
    const { value: own } = attempt
    const { networkState: hasNetwork } = useRoot()
    const waiting = hasNetwork ? await own.until(waitingNights()) : undefined
    if (!waiting) {
      if (!byItself) hasNetwork ? explain() : toast(t('vey1_update_fail1'))
      return false
    }
    if (byItself && !waiting.length && !endsNight) return false
    isLong.value = waiting.length > FEW
    const agrees = await own.until(agreesToWait(waiting, byItself))
    if (agrees === false) problem.value = t('tips_sync3', { value: daysOf(waiting) })
    return agrees
  }

  async function sync(byItself = false, endsNight = true) {
    if (!road) return
    attempt.value.end()
    attempt.value = new Attempt()
    running.value = false
    problem.value = ''
    const { waitingNights } = road
    if (!waitingNights || (await isWanted(waitingNights, byItself, endsNight))) await begin(road, byItself, endsNight)
  }

  /** Leads to the reasons, where the problem itself doesn't tell them. */
  const help = computed(() => (problem.value === t('sleep_report_fail1') ? t('sleep_report_fail2') : undefined))

  const progress = computed(() => ({
    text: t(isLong.value ? 'Synchronizing_report' : 'sync_report_data'),
    percent: Math.floor(attempt.value.shown.percent),
  }))

  return { running, problem, help, sync, progress }
}
