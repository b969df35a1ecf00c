import { computed, reactive, ref, watch } from 'vue'
import { markSeen, seenReport } from '../../devices/history/seenReport'
import type { BoundDevice } from '../../devices/kinds/boundDevice'
import { isPhone } from '../../devices/kinds/predicates'
import { hasMonitorDevice } from '../../devices/kinds/selection'
import { useRoot } from '../../devices/store/root'
import { onForegroundChange } from '../../platform/bridge/phone'
import { api } from '../../platform/server/client'
import type { LatestReportSummary } from '../../platform/server/latestReports'
import { onLeave, useLatest } from '../../ui/lifetime'
import { useToday } from '../../ui/useToday'
import type { BedSides } from '../monitor/useBedSides'

/** Milliseconds until a server that didn't answer is asked again. */
const PAUSE = 5000
/** Milliseconds after which the page shows that it still waits for the first answer. */
const PATIENCE = 3000

const hasReport = (reports: LatestReportSummary) =>
  !reports.lastestDayReportInvalide || !reports.lastestWeekReportInvalide || !reports.lastestMonthReportInvalide

/** The newest reports of whoever sleeps on the side that the page shows. Known ones show until the server has answered. */
export function useLatestReports({ deviceType }: BoundDevice, sides: BedSides) {
  const store = useRoot()
  const newest = { mySideReport: useLatest(), otherSideReport: useLatest() }
  const fieldOf = (side: number) => (side === sides.own ? 'mySideReport' : 'otherSideReport')

  /** The user's newest night; a sample is nobody's. */
  function ownNight(reports = store.mySideReport) {
    const { lastestDayReport: [night] = [], lastestDayReportInvalide: isSample } = reports ?? {}
    if (!night || isSample) return undefined
    return { userId: store.user.userId, deviceId: night.summary.deviceId, startTime: night.analysis.startTime }
  }

  async function load(side: number) {
    const field = fieldOf(side)
    const userId = side === sides.own ? store.user.userId : (sides.partner?.userId ?? '')
    const question = api.historyDemo({ userId, ...(!isPhone(deviceType) && { deviceType }) })
    await newest[field](question, (answer) => {
      if (!answer.ok) return
      store[field] = answer.data
      const night = ownNight()
      // What was there before the user came to this phone is not new to them.
      if (night && !seenReport(night)) markSeen(night)
    })
    return question
  }

  const latest = useLatest()
  const isLost = ref(false)
  const isAsking = ref(false)
  let timer: ReturnType<typeof setTimeout>
  onLeave(() => clearTimeout(timer))

  /** Until the server answers. */
  function show() {
    clearTimeout(timer)
    timer = setTimeout(() => {
      isAsking.value = true
    }, PATIENCE)
    latest(load(sides.shown), ({ ok }) => {
      clearTimeout(timer)
      isAsking.value = false
      isLost.value = !ok
      if (!ok) timer = setTimeout(show, PAUSE)
    })
  }
  watch([() => sides.shown, useToday()], show, { immediate: true })
  // A night may have come meanwhile.
  onLeave(onForegroundChange((isHere) => isHere && show()))

  /** The user hasn't read the report of their newest night. */
  const isNew = computed(() => {
    const night = ownNight()
    return !!night && night.startTime > seenReport(night)
  })

  return {
    /** Samples are of interest only to whoever has a monitor. */
    reports: computed(() => {
      const reports = store[fieldOf(sides.shown)]
      return reports && (hasReport(reports) || hasMonitorDevice(store.deviceList)) ? reports : undefined
    }),
    isNew,
    /** Nobody knows whether there are any. The page asks again by itself, and at once when its user wants to. */
    lost: reactive({
      areMissing: computed(
        () => (isLost.value || isAsking.value) && !store[fieldOf(sides.shown)] && hasMonitorDevice(store.deviceList),
      ),
      asking: isAsking,
      ask() {
        isAsking.value = true
        show()
      },
    }),
    /**
     * For when a night may come to the server: answers the question whether it did, which the server may not answer. The
     * page may show it before anybody asks.
     */
    expectNight() {
      const { mySideReport: known } = store
      const before = ownNight()
      return async (): Promise<boolean | undefined> => {
        const answer = await load(sides.own)
        if (!answer.ok) return undefined
        if (!known) return isNew.value
        const now = ownNight(answer.data)
        // Another monitor may have begun earlier in the same night.
        return now !== undefined && (now.deviceId !== before?.deviceId || now.startTime > before.startTime)
      }
    },
  }
}
export type LatestReports = ReturnType<typeof useLatestReports>
