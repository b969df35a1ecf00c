import { kit } from '../../../platform/kit/kit'
import { type MonitorTcpApi, monitorTcp, recordingSince } from '../../../platform/kit/monitorTcpApi'
import { heard } from '../../../platform/kit/tcpApi'
import type { Attempt } from '../../attempt'
import { getLastReportSummery, reportMark } from '../../history/reportMark'
import type { BoundDevice } from '../../kinds/boundDevice'
import { getDeviceConfig } from '../../kinds/registry'
import { sideOf } from '../../links/address'
import type { ServerLink } from '../../links/overDeviceServer'
import { useRoot } from '../../store/root'
import type { MonitorRoad, NightEnd } from '../monitorRoad'

/** Seconds; nobody can tell anything from less. */
const SHORTEST = 600
/** Milliseconds after which the night should be with the server, whatever the monitor says. */
const PATIENCE = 30_000
/** Milliseconds that the server takes to make a report of a night that has just arrived. */
const SERVER_WORK = 3000

type Link = ServerLink<MonitorTcpApi>

/** Where its user sleeps. */
export const ownSideOf = (device: BoundDevice) => (useRoot().getDevice(device.deviceType) ?? device).leftRight ?? 0

async function hasNewReport(before: number) {
  await getLastReportSummery()
  return reportMark() > before
}

/**
 * Whether the monitor has told in time that the server has the night of a side, and the server has had time to read it.
 * Both sides' nights may end together. Where the monitor doesn't say whose it has brought, only a new report proves that.
 */
function followUpload(link: Link, device: BoundDevice, side: number, attempt: Attempt) {
  const { twoSided } = getDeviceConfig(device.deviceType)
  const before = reportMark()
  return new Promise<boolean>((resolve) => {
    let isTold = false
    async function note(ofSide: number | undefined) {
      const isSure = !twoSided || ofSide === side
      if (!isSure && ofSide !== undefined) return
      isTold = true
      await attempt.wait(SERVER_WORK)
      if (isSure || (await hasNewReport(before))) resolve(true)
    }
    const stop = link.whileConnected((client) => {
      const id = client.registerHistoryUploadOverCallback(
        heard(monitorTcp.registerHistoryUploadOverCallback, device, ({ serialNumber }) => note(serialNumber)),
      )
      return () => client.unregisterHistoryUploadOverCallback(id)
    })
    attempt.onEnd(stop)
    attempt.wait(PATIENCE).then(async () => {
      if (isTold) await attempt.wait(SERVER_WORK)
      resolve(isTold)
    })
  })
}

/** Monitors on Wi-Fi end a night when they are told to, and bring it to the server by themselves. */
export function nights(link: Link, device: BoundDevice): MonitorRoad['bringNights'] {
  /** The monitor has ended a night that the server didn't have when it was asked last. */
  let onTheWay = false

  /** What speaks against it, or nothing when the monitor has ended the night. */
  async function endNight(attempt: Attempt, side: number, shownSide: number): Promise<NightEnd | undefined> {
    const ownSide = sideOf(device, side)
    const recording = await attempt.until(link.ask('getDeviceCollectStatus', ownSide))
    if (!recording.ok) return 'monitorAway'
    const since = recordingSince(recording.data)
    if (!since || Date.now() / 1000 - since <= SHORTEST) return 'tooShort'
    await attempt.until(link.ask('stopRealData', sideOf(device, shownSide)))
    const uploaded = followUpload(link, device, side, attempt)
    const userId = Number(useRoot().user.userId)
    const stopped = await attempt.until(link.ask('stopCollect', { ...ownSide, userId, timestamp: Date.now() / 1000 }))
    // Whose answer got lost on the way may bring the night all the same.
    if (!stopped.ok && stopped.code !== kit().BLE_RET.status.timeout) return 'monitorAway'
    onTheWay = stopped.ok
    if (!(await attempt.until(uploaded))) return stopped.ok ? undefined : 'monitorAway'
    onTheWay = false
  }

  return async (attempt, shownSide) => {
    const side = ownSideOf(device)
    const before = reportMark()
    const problem = await endNight(attempt, side, shownSide)
    if (problem === 'monitorAway') return problem
    // The monitor may have brought a night by itself, when the sleeper got up.
    if ((await attempt.until(getLastReportSummery())) === undefined) return 'serverAway'
    if (reportMark() > before) {
      onTheWay = false
      return 'brought'
    }
    if (onTheWay) return 'onTheWay'
    return problem ?? 'noReport'
  }
}
