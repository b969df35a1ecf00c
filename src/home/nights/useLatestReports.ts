import { computed, reactive, ref } from 'vue'
import { markSeen, seenReport } from '../../devices/history/seenReport'
import { isPhone } from '../../devices/kinds/registry'
import { hasMonitorDevice } from '../../devices/kinds/selection'
import { api } from '../../platform/server/client'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { type LatestReportSummary, newestNight } from '../../platform/server/latestReports'
import { timestamp } from '../../platform/time/clock'
import { SECONDS_PER_HOUR, SECONDS_PER_MINUTE } from '../../platform/time/units'
import { useRoot } from '../../store/root'
import { onLeave, useTurns } from '../../ui/lifetime'
import { useLoading } from '../../ui/useLoading'
import { useToday } from '../../ui/useToday'
import type { BedSides } from '../monitor/useBedSides'

/** So long after the end of a night the user must have slept again, in seconds. */
const NEXT_NIGHT = 18 * SECONDS_PER_HOUR

/** Milliseconds after which the page shows that it still waits for the first answer. */
const PATIENCE = 3000

const hasReport = (reports: LatestReportSummary) =>
  !reports.lastestDayReportInvalide || !reports.lastestWeekReportInvalide || !reports.lastestMonthReportInvalide

/** The newest reports of the shown side. Until the server has answered, the last known ones are shown. */
export function useLatestReports({ deviceType }: BoundDevice, sides: BedSides) {
  const store = useRoot()
  const begin = { mySide: useTurns(), otherSide: useTurns() }
  /** The partner whose side is shown; `undefined` for the user's own side. */
  const partnerId = computed(() => (sides.shown === sides.own ? undefined : sides.partner?.userId))

  /** The last known reports of the shown side. */
  const known = computed(() => {
    const { mySideReport, otherSideReport } = store
    if (partnerId.value === undefined) return mySideReport
    return otherSideReport?.userId === partnerId.value ? otherSideReport : undefined
  })

  const ownNight = () => store.mySideReport && newestNight(store.mySideReport)

  /** Loads the user's own reports, or their partner's. A sync waits for this answer even if there is a later one. */
  async function load(partner?: number) {
    const userId = partner ?? store.user.userId
    const isLatest = begin[partner === undefined ? 'mySide' : 'otherSide']()
    const answer = await api.historyDemo({ userId, ...(!isPhone(deviceType) && { deviceType }) })
    if (!answer.ok || !isLatest()) return answer
    if (partner === undefined) store.mySideReport = answer.data
    else store.otherSideReport = { ...answer.data, userId: partner }
    const night = ownNight()
    // On a new phone older reports must not be marked as new.
    if (night && !seenReport(store.user.userId, night)) markSeen(store.user.userId, night)
    return answer
  }

  const today = useToday()
  // A new night may have been uploaded while the app was in the background.
  const { failed, load: loadAgain } = useLoading(async () => (await load(partnerId.value)).ok, {
    of: () => [partnerId.value, today.value],
    onReturn: true,
  })
  /** The user has waited long enough to read that the reports are loading. */
  const isSlow = ref(false)
  const timer = setTimeout(() => {
    isSlow.value = true
  }, PATIENCE)
  onLeave(() => clearTimeout(timer))

  /** The user hasn't opened the report of the newest night yet. */
  const isNew = computed(() => {
    const night = ownNight()
    return !!night && night.analysis.startTime > seenReport(store.user.userId, night)
  })

  return {
    /** Samples are shown only to users with a monitor. */
    reports: computed(() =>
      known.value && (hasReport(known.value) || hasMonitorDevice(store.deviceList)) ? known.value : undefined,
    ),
    isNew,
    /** The start of the user's newest night. */
    newest: computed(() => ownNight()?.analysis.startTime),
    /** Whether the user's last night has its report already. */
    hasLastNight() {
      const { analysis, summary } = ownNight() ?? {}
      const end = (analysis?.startTime ?? 0) + SECONDS_PER_MINUTE * (summary?.recordCount ?? 0)
      return timestamp() - end < NEXT_NIGHT
    },
    /** The reports couldn't be loaded. The page tries again by itself, and at once after a tap. */
    lost: reactive({
      areMissing: computed(() => (failed.value || isSlow.value) && !known.value && hasMonitorDevice(store.deviceList)),
      failed,
      load() {
        isSlow.value = true
        loadAgain()
      },
    }),
    /**
     * Call it before a sync. The returned function loads the reports and resolves with true if there is a new night,
     * and with `undefined` if the server doesn't answer.
     */
    expectNight() {
      const { mySideReport: known } = store
      const before = ownNight()
      return async (): Promise<boolean | undefined> => {
        const answer = await load()
        if (!answer.ok) return undefined
        if (!known) return isNew.value
        const now = newestNight(answer.data)
        // Another monitor may have begun earlier in the same night.
        if (!now || now.summary.deviceId !== before?.summary.deviceId) return !!now
        return now.analysis.startTime > before.analysis.startTime
      }
    },
  }
}
export type LatestReports = ReturnType<typeof useLatestReports>
