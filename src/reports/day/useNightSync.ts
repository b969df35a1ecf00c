import { Attempt } from '../../devices/attempt'
import { controlsOf } from '../../devices/capabilities/controlsOf'
import type { Monitor } from '../../devices/capabilities/monitor'
import { recentDay } from '../../devices/history/nightDate'
import { getLastReportSummery, reportMark } from '../../devices/history/reportMark'
import { getDeviceConfig } from '../../devices/kinds/registry'
import { getSleepAidAndMonitorDevice } from '../../devices/scene/roles'
import { onForegroundChange } from '../../platform/bridge/phone'
import { bus } from '../../platform/events/bus'
import type { DailyReport } from '../../platform/server/reportRecords'
import type { Moment } from '../../platform/time/moment'
import { noReport, useSyncMessages } from '../../ui/alerts/useSyncMessages'
import { onLeave } from '../../ui/lifetime'
import { keepForReturn } from '../../ui/navigation'

/** Milliseconds that a monitor for one user may take to upload its night. */
const PAD_UPLOAD = 45_000

/**
 * Syncs last night from the user's monitor, and shows it. `renew` shows the newest night, unless the user reads another
 * one.
 */
export function useNightSync(renew: () => Promise<DailyReport | undefined>) {
  let attempt = new Attempt()
  onLeave(() => attempt.end())
  /** The start of the newest report when the last sync has failed. */
  let known = 0

  async function hasNewNight() {
    await getLastReportSummery()
    const before = known
    known = reportMark()
    return known > before
  }

  async function show() {
    const shown = await attempt.until(renew())
    // A user who comes back to the report hasn't asked for another night.
    keepForReturn({ syncReport: undefined })
    if (shown && !recentDay(shown.history)) problem.value = noReport()
  }

  const { syncing, problem, tell, lookForNight } = useSyncMessages('report', hasNewNight, show)

  /** The night may still arrive. A phone that is locked or has no network doesn't hear that it has. */
  function followLateNights({ followNights }: Monitor) {
    known = reportMark()
    if (followNights) attempt.onEnd(followNights(lookForNight))
    attempt.onEnd(bus.on('network', (isThere) => isThere && lookForNight()))
    attempt.onEnd(onForegroundChange((isHere) => isHere && lookForNight()))
  }

  async function sync(shownSide: number, isInTime?: Moment) {
    const { monitor: device } = getSleepAidAndMonitorDevice()
    const monitor = controlsOf(device)?.monitor
    // Pillows that list their waiting nights are synced on the home page.
    if (!monitor || monitor.waitingNights) return
    attempt.end()
    attempt = new Attempt(isInTime)
    syncing.value = true
    const { twoSided } = getDeviceConfig(device.deviceType)
    const timeout = twoSided ? undefined : PAD_UPLOAD
    const end = await attempt.until(monitor.bringNights(attempt, shownSide, { timeout }))
    syncing.value = false
    if (end !== 'brought') followLateNights(monitor)
    tell(end, { kind: device.deviceType, monitor, again: () => sync(shownSide) })
  }

  return { syncing, problem, sync }
}
