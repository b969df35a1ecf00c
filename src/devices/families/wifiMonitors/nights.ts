import { onForegroundChange } from '../../../platform/bridge/phone'
import { bus } from '../../../platform/events/bus'
import { kit } from '../../../platform/kit/kit'
import { type MonitorTcpApi, monitorTcp, recordingSince } from '../../../platform/kit/monitorTcpApi'
import { pushListener } from '../../../platform/kit/tcpApi'
import type { BoundDevice } from '../../../platform/server/deviceRecords'
import { MS_PER_HOUR } from '../../../platform/time/units'
import { useRoot } from '../../../store/root'
import { Attempt } from '../../attempt'
import { getBedCount } from '../../bound/bedCount'
import { findObstacle } from '../../bound/deviceList'
import type { Monitor, NightEnd } from '../../capabilities/monitor'
import { getLastReportSummery, reportMark } from '../../history/reportMark'
import { getDeviceConfig } from '../../kinds/registry'
import { sideOf } from '../../links/address'
import type { ServerConnection } from '../../links/overDeviceServer'

/** Shortest night that gets a report, in seconds. */
const SHORTEST = 600
/** Milliseconds after which the app stops waiting for the monitor's report that the night is uploaded. */
const UPLOAD_TIMEOUT = 30_000
/** Milliseconds that the server takes to make a report of a night that has just arrived. */
const SERVER_WORK = 3000

type Link = ServerConnection<MonitorTcpApi>

/** The side of the bed on which the user sleeps. */
export const ownSideOf = (device: BoundDevice) => (useRoot().getDevice(device.deviceType) ?? device).leftRight ?? 0

async function hasNewReport(before: number) {
  await getLastReportSummery()
  return reportMark() > before
}

/**
 * Calls `listener` when the monitor has uploaded a night of the user's side, until the attempt ends. `isSure` is false
 * if the monitor hasn't told which side it was.
 */
function followUploads(link: Link, device: BoundDevice, attempt: Attempt, listener: (isSure: boolean) => void) {
  const { twoSided } = getDeviceConfig(device.deviceType)
  const side = ownSideOf(device)
  const onlySide = getBedCount(device.deviceId) === 1 ? side : undefined
  const stop = link.whileConnected((client) => {
    const id = client.registerHistoryUploadOverCallback(
      pushListener(monitorTcp.registerHistoryUploadOverCallback, device, ({ serialNumber = onlySide }) => {
        const isSure = !twoSided || serialNumber === side
        if (isSure || serialNumber === undefined) listener(isSure)
      }),
    )
    return () => client.unregisterHistoryUploadOverCallback(id)
  })
  attempt.onEnd(stop)
}

/**
 * Returns whether the monitor has told in time that it has uploaded the night. Gives the server time to make its
 * report. Without a network the phone can't hear it, so it doesn't wait. A locked phone may have missed it.
 */
function waitForUpload(link: Link, device: BoundDevice, attempt: Attempt, before: number, timeout: number) {
  return new Promise<boolean>((resolve) => {
    let isUploaded = false
    const look = async () => (await hasNewReport(before)) && resolve(true)
    attempt.onEnd(bus.on('network', (isThere) => isThere || resolve(false)))
    attempt.onEnd(onForegroundChange((isHere) => isHere && look()))
    followUploads(link, device, attempt, async (isSure) => {
      isUploaded = true
      await attempt.wait(SERVER_WORK)
      if (isSure) resolve(true)
      else look()
    })
    attempt.timeout(timeout).then(async () => {
      if (isUploaded) await attempt.wait(SERVER_WORK)
      resolve(false)
    })
  })
}

/** Monitors on Wi-Fi end a night on command, and upload it themselves. */
export function nights(link: Link, device: BoundDevice): Pick<Monitor, 'bringNights' | 'followNights'> {
  /**
   * Set while an ended night is missing on the server: the start of the newest report that the server had then. A newer
   * report is that of the missing night.
   */
  let reportBeforeMissingNight: number | undefined
  let endedAt = 0

  async function waitForNight(attempt: Attempt, before: number, timeout: number) {
    const isThere = await attempt.until(waitForUpload(link, device, attempt, before, timeout))
    if (isThere) reportBeforeMissingNight = undefined
    return isThere
  }

  /**
   * The monitor has no night to end. But it may have ended one just before, and still be uploading it. Returns the
   * problem, or `undefined` if there is such a night.
   */
  async function awaitMissingNight(attempt: Attempt, since: number, timeout: number): Promise<NightEnd | undefined> {
    if (reportBeforeMissingNight === undefined) return since ? 'tooShort' : 'nothingNew'
    if (!(await attempt.until(hasNewReport(reportBeforeMissingNight))))
      await waitForNight(attempt, reportBeforeMissingNight, timeout)
    return undefined
  }

  /**
   * Returns the problem, or `undefined` if the monitor has ended the night. It is told to do so even if the attempt
   * ends meanwhile, as the user may have opened another page.
   */
  async function endNight(
    attempt: Attempt,
    shownSide: number,
    before: number,
    timeout: number,
  ): Promise<NightEnd | undefined> {
    const ownSide = sideOf(device, ownSideOf(device))
    const recording = await link.ask('getDeviceCollectStatus', ownSide)
    if (!recording.ok) return 'monitorAway'
    const since = recordingSince(recording.data)
    // After a night the monitor begins the next recording at once.
    if (!since || Date.now() / 1000 - since <= SHORTEST) return awaitMissingNight(attempt, since, timeout)
    const { isInTime } = attempt
    await link.ask('stopRealData', sideOf(device, shownSide))
    reportBeforeMissingNight = before
    endedAt = Date.now()
    const uploaded = waitForNight(attempt, before, timeout)
    const userId = Number(useRoot().user.userId)
    const stopped = await link.ask('stopCollect', { ...ownSide, userId, timestamp: Date.now() / 1000, isInTime })
    // If only the answer was lost, the night may still be uploaded.
    if (!stopped.ok && stopped.code !== kit().BLE_RET.status.timeout) {
      reportBeforeMissingNight = undefined
      return isInTime() ? 'monitorAway' : 'tooLate'
    }
    // Without that answer, only the uploaded night shows that the monitor has ended it.
    const hasEnded = (await uploaded) || stopped.ok || (await attempt.until(hasNewReport(before)))
    return hasEnded ? undefined : 'monitorAway'
  }

  return {
    async bringNights(attempt, shownSide, { timeout = UPLOAD_TIMEOUT } = {}) {
      // A report that the server already has must not count as the new one.
      const [obstacle] = await Promise.all([findObstacle(device), getLastReportSummery()])
      if (obstacle) return obstacle
      // After an hour the night isn't on its way any more.
      if (Date.now() - endedAt > MS_PER_HOUR) reportBeforeMissingNight = undefined
      const before = reportBeforeMissingNight ?? reportMark()
      const problem = await endNight(attempt, shownSide, before, timeout)
      if (problem) return problem
      if ((await attempt.until(getLastReportSummery())) === undefined) return 'serverAway'
      if (reportMark() > before) {
        reportBeforeMissingNight = undefined
        return 'brought'
      }
      // `waitForNight` has noted whether the night was uploaded. If it was, the server has made no report of it.
      const isUploaded = reportBeforeMissingNight === undefined
      return isUploaded ? 'noReport' : 'onTheWay'
    },
    followNights(listener) {
      const visit = new Attempt()
      followUploads(link, device, visit, async () => {
        await visit.wait(SERVER_WORK)
        if (reportBeforeMissingNight !== undefined && (await visit.until(hasNewReport(reportBeforeMissingNight))))
          reportBeforeMissingNight = undefined
        listener()
      })
      return () => visit.end()
    },
  }
}
