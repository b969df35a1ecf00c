import { kit } from '../../../platform/kit/kit'
import { type MonitorTcpApi, monitorTcp, recordingSince } from '../../../platform/kit/monitorTcpApi'
import { pushListener } from '../../../platform/kit/tcpApi'
import { Attempt } from '../../attempt'
import type { Monitor, NightEnd } from '../../capabilities/monitor'
import { getLastReportSummery, reportMark } from '../../history/reportMark'
import type { BoundDevice } from '../../kinds/boundDevice'
import { getDeviceConfig } from '../../kinds/registry'
import { sideOf } from '../../links/address'
import type { ServerLink } from '../../links/overDeviceServer'
import { useRoot } from '../../store/root'

/** Seconds; nobody can tell anything from less. */
const SHORTEST = 600
/** Milliseconds after which the night should be with the server, whatever the monitor says. */
const PATIENCE = { bed: 30_000, pad: 45_000 }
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
 * Hears, until the attempt's end, when the monitor has brought a night of the user's side to the server. It may not say
 * whose night it was: then the hearer can't be sure.
 */
function hearUploads(link: Link, device: BoundDevice, attempt: Attempt, hear: (isSure: boolean) => void) {
  const { twoSided } = getDeviceConfig(device.deviceType)
  const side = ownSideOf(device)
  const stop = link.whileConnected((client) => {
    const id = client.registerHistoryUploadOverCallback(
      pushListener(monitorTcp.registerHistoryUploadOverCallback, device, ({ serialNumber }) => {
        const isSure = !twoSided || serialNumber === side
        if (isSure || serialNumber === undefined) hear(isSure)
      }),
    )
    return () => client.unregisterHistoryUploadOverCallback(id)
  })
  attempt.onEnd(stop)
}

/** Whether the monitor has told in time that the server has the night, and the server has had time to read it. */
function followUpload(link: Link, device: BoundDevice, attempt: Attempt, before: number) {
  const { twoSided } = getDeviceConfig(device.deviceType)
  return new Promise<boolean>((resolve) => {
    let isTold = false
    hearUploads(link, device, attempt, async (isSure) => {
      isTold = true
      await attempt.wait(SERVER_WORK)
      if (isSure || (await hasNewReport(before))) resolve(true)
    })
    attempt.wait(twoSided ? PATIENCE.bed : PATIENCE.pad).then(async () => {
      if (isTold) await attempt.wait(SERVER_WORK)
      resolve(isTold)
    })
  })
}

/** Monitors on Wi-Fi end a night when they are told to, and bring it to the server by themselves. */
export function nights(link: Link, device: BoundDevice): Pick<Monitor, 'bringNights' | 'followNights'> {
  /** The newest report when the monitor ended a night that the server hasn't got yet. */
  let awaited: number | undefined

  async function arrives(attempt: Attempt, before: number) {
    const isThere = await attempt.until(followUpload(link, device, attempt, before))
    if (isThere) awaited = undefined
    return isThere
  }

  /** What speaks against it, or nothing when the monitor has ended the night. */
  async function endNight(attempt: Attempt, shownSide: number, before: number): Promise<NightEnd | undefined> {
    const ownSide = sideOf(device, ownSideOf(device))
    const recording = await attempt.until(link.ask('getDeviceCollectStatus', ownSide))
    if (!recording.ok) return 'monitorAway'
    const since = recordingSince(recording.data)
    if (!since || Date.now() / 1000 - since <= SHORTEST) {
      if (awaited === undefined) return 'tooShort'
      // It has ended the night before, and is still bringing it.
      if (!(await attempt.until(hasNewReport(awaited)))) await arrives(attempt, awaited)
      return
    }
    await attempt.until(link.ask('stopRealData', sideOf(device, shownSide)))
    awaited = before
    const uploaded = arrives(attempt, before)
    const userId = Number(useRoot().user.userId)
    const stopped = await attempt.until(link.ask('stopCollect', { ...ownSide, userId, timestamp: Date.now() / 1000 }))
    // Whose answer got lost on the way may bring the night all the same.
    if (!stopped.ok && stopped.code !== kit().BLE_RET.status.timeout) {
      awaited = undefined
      return 'monitorAway'
    }
    if (!(await uploaded) && !stopped.ok) return 'monitorAway'
  }

  return {
    async bringNights(attempt, shownSide) {
      // What the server has got meanwhile isn't what comes now.
      await attempt.until(getLastReportSummery())
      const before = awaited ?? reportMark()
      const problem = await endNight(attempt, shownSide, before)
      if (problem) return problem
      if ((await attempt.until(getLastReportSummery())) === undefined) return 'serverAway'
      if (reportMark() > before) {
        awaited = undefined
        return 'brought'
      }
      return awaited === undefined ? 'noReport' : 'onTheWay'
    },
    followNights(hear) {
      const visit = new Attempt()
      hearUploads(link, device, visit, async () => {
        await visit.wait(SERVER_WORK)
        if (awaited !== undefined && (await visit.until(hasNewReport(awaited)))) awaited = undefined
        hear()
      })
      return () => visit.end()
    },
  }
}
