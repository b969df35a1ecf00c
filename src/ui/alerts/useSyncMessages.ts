import { type Ref, ref, shallowRef } from 'vue'
import type { Monitor, NightEnd } from '../../devices/capabilities/monitor'
import type { DeviceKindCode } from '../../devices/kinds/codes'
import { getProductName } from '../../devices/kinds/display'
import { getDeviceConfig, isOverBluetooth } from '../../devices/kinds/registry'
import { type TextKey, t } from '../../i18n'
import { toast } from '../components/toast'
import { useWhileOpen } from '../lifetime'
import { ask, type Question, withdraw } from './ask'
import { explainConnection, withdrawExplanation } from './deviceQuestions'

/** Why there is no report of last night, shown at the top of the page. `link`: the text of a link to the help page. */
export interface Problem {
  text?: string
  link?: string
}

export const noReport = (): Problem => ({ text: t('sleep_report_fail1'), link: t('sleep_report_fail2') })

/** A sync that has ended. */
interface Sync {
  kind: DeviceKindCode
  monitor: Monitor
  /** Repeats it. */
  again(): unknown
  problem: Ref<Problem | undefined>
  /** Shows the new night. */
  show(): unknown
}
/** What the page that has synced knows of it. */
type Told = Pick<Sync, 'kind' | 'monitor' | 'again'>
type Message = (sync: Sync) => unknown
type Page = 'home' | 'report'

const say =
  (text: TextKey): Message =>
  () =>
    toast(t(text))

const showTooShort: Message = ({ kind, problem }) => {
  const { clipOn } = getDeviceConfig(kind)
  problem.value = { text: t(clipOn ? 'pinorlet_monitor_too_short' : 'monitor_too_short_content') }
}

const showNoReport: Message = ({ problem }) => {
  problem.value = noReport()
}

const unusable: Question = { title: 'no_latest_report', content: 'no_report_1' }
const unusableOnPillow: Question = { title: 'no_latest_report', content: 'no_latest_report_detail1' }

const explainNoReport: Message = ({ kind }) => ask(getDeviceConfig(kind).report?.onPillow ? unusableOnPillow : unusable)

const failedSync: Question = {
  title: 'sync_report_failed',
  content: 'syn_data_fail',
  confirm: 'sync_out',
  cancel: 'retry',
  advised: 'cancel',
}

const offerRetry: Message = async ({ again }) => {
  if ((await ask(failedSync)) === 'cancel') again()
}

const explainServer: Message = (sync) => {
  const { serverAway } = getDeviceConfig(sync.kind)
  return serverAway ? toast(t(serverAway)) : offerRetry(sync)
}

const offerConnection: Message = async ({ kind, again }) => {
  if (await explainConnection(kind)) again()
}

/** A Bluetooth monitor that is still connected has refused. */
const isInReach = ({ kind, monitor }: Sync) => isOverBluetooth(kind) && monitor.link.state === 'connected'

const showAway: Message = (sync) => {
  if (isInReach(sync)) return showNoReport(sync)
  sync.problem.value = { link: t('not_connect', { value: getProductName(sync.kind) }) }
}

const offerHelp: Message = (sync) => {
  const { kind, monitor } = sync
  if (isInReach(sync)) return monitor.waitingNights ? offerConnection(sync) : showNoReport(sync)
  // The home page has already told when a Bluetooth monitor is out of reach.
  if (isOverBluetooth(kind)) return
  return getDeviceConfig(kind).twoSided ? offerConnection(sync) : offerRetry(sync)
}

/** What the user reads at the end of a sync: the same on both pages, or something else on each. */
const messages: Record<NightEnd, Message | Record<Page, Message>> = {
  brought: ({ show }) => show(),
  noReport: { home: explainNoReport, report: showNoReport },
  // Often nothing is missing: the monitor has ended the night by itself, or the user got up right after the last sync.
  // The report shows its newest night.
  nothingNew: { home: say('no_new_report'), report: ({ show }) => show() },
  onTheWay: { home: say('no_new_report'), report: ({ show }) => show() },
  tooShort: showTooShort,
  noNight: showTooShort,
  tooLate: say('sync_fail'),
  monitorAway: { home: offerHelp, report: showAway },
  serverAway: { home: explainServer, report: say('login_fail') },
}

/**
 * What the home page and the report have in common when they sync last night. `hasNewNight` asks the server. `show`:
 * the home page only says that the night is there, and the report opens it.
 */
export function useSyncMessages(page: Page, hasNewNight: () => Promise<boolean | undefined>, show: () => unknown) {
  const syncing = ref(false)
  const problem = shallowRef<Problem>()
  const whileOpen = useWhileOpen()
  /** The last sync whose result the user was told. */
  let told: Told | undefined

  function tell(end: NightEnd, sync: Told) {
    told = sync
    const message = messages[end]
    return (typeof message === 'function' ? message : message[page])({ ...sync, problem, show })
  }

  /** Removes the message about a missing night. */
  function forgetFailure() {
    for (const question of [failedSync, unusable, unusableOnPillow]) withdraw(question)
    // The monitor may have refused that sync although it is connected.
    if (told?.monitor.link.state === 'connected') withdrawExplanation(told.kind)
    problem.value = undefined
  }

  /** A night may also arrive after a failed sync. */
  async function lookForNight() {
    if (syncing.value || !(await whileOpen(hasNewNight()))) return
    forgetFailure()
    show()
  }

  return { syncing, problem, tell, forgetFailure, lookForNight }
}
