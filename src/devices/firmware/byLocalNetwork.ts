import { ask } from '../../platform/kit/ask'
import { type AromaLanApi, homeLamp } from '../../platform/kit/homeNetwork'
import type { BoundDevice, FirmwareUpgradeInfo } from '../../platform/server/deviceRecords'
import { MS_PER_SECOND } from '../../platform/time/units'
import { versionInHundredths } from '../../platform/versionNumber'
import type { Attempt } from '../attempt'
import type { FirmwareUpdate } from '../capabilities/firmware'
import { noteVersion } from '../deviceVersion'
import { connectLocally } from '../links/localNetwork'

/** The percentage that is shown when the lamp has the whole firmware. */
const FETCHED = 80

/** Milliseconds between two questions about the progress. */
const PAUSE = 3 * MS_PER_SECOND
/**
 * The download has failed after so many unanswered questions and new beginnings, or so many answers in a row without
 * progress.
 */
const MAX_ERRORS = 6
const MAX_UNCHANGED = 20

/** The extent of an upgrade: 1 or 2 for some parts of the firmware, 3 for all. */
const WHOLE = 3
/** The lamp reports no progress for the smaller ones. This is how long they take, in milliseconds. */
const duration: Record<number, number> = { 1: 30 * MS_PER_SECOND, 2: 48 * MS_PER_SECOND }

/** The extent depends on the last of the version's three parts that differs. */
function extent(installed = '', offered = '') {
  const [before, next] = [installed.split(';'), offered.split(';')]
  if (before.length !== 3 || next.length !== 3 || before[2] !== next[2]) return WHOLE
  return before[1] === next[1] ? 1 : 2
}

/** Shows the progress of the download. Returns whether the lamp has the whole firmware. */
async function follow(attempt: Attempt, lamp: AromaLanApi) {
  attempt.stopClimb()
  const begun = attempt.shown.percent
  let errors = 0
  let unchanged = 0
  let last = 0
  while (errors < MAX_ERRORS && unchanged < MAX_UNCHANGED) {
    await attempt.wait(PAUSE)
    const answer = await attempt.until(ask(lamp, 'getUpgradeProgress', {}, homeLamp))
    if (!answer.ok) errors++
    else {
      const { seek } = answer.data
      // After a broken download the lamp begins again. That may take long, but must not go on for ever.
      if (seek < last) errors++
      unchanged = seek === last ? unchanged + 1 : 0
      last = seek
      attempt.shown.percent = Math.max(attempt.shown.percent, Math.round(begun + ((FETCHED - begun) * seek) / 100))
      if (seek >= 100) return true
    }
  }
  return false
}

/** Tells the lamp to download the firmware. Returns whether it has done so. */
async function order(attempt: Attempt, lamp: AromaLanApi, device: BoundDevice, firmware: FirmwareUpgradeInfo) {
  const updateType = extent(device.ext, firmware.ext)
  const summary = {
    currenVersion: versionInHundredths(device.deviceVersion),
    newVersion: versionInHundredths(firmware.devVer),
    updateType,
    fileUrl: firmware.url,
    isInTime: attempt.isInTime,
    _retryTimes: 3,
  }
  if (!(await attempt.until(ask(lamp, 'uploadFirewareSummery', summary))).ok) return false
  if (updateType === WHOLE) return follow(attempt, lamp)
  await attempt.climbTo(FETCHED, duration[updateType] / (FETCHED - attempt.shown.percent))
  return true
}

/** Lamps in the phone's network get the address of the firmware, and download it themselves. */
export const byLocalNetwork =
  (device: BoundDevice): FirmwareUpdate =>
  async (attempt, firmware) => {
    attempt.climbTo(20, MS_PER_SECOND)
    const reached = await attempt.until(connectLocally(device))
    if (!reached) return attempt.fail('the lamp was not found in the phone’s network')
    const { lamp, close } = reached
    attempt.onEnd(close)
    const now = await attempt.until(ask(lamp, 'getUpgradeProgress', {}, homeLamp))
    if (!now.ok) return attempt.fail('the lamp did not answer')
    // It may be upgrading already.
    const isFetched = await (now.data.upgradeStatus ? follow(attempt, lamp) : order(attempt, lamp, device, firmware))
    close()
    if (isFetched) {
      attempt.shown.stage = 'restarting'
      await attempt.climbTo(99, MS_PER_SECOND)
    }
    const back = await attempt.until(connectLocally(device))
    if (back) attempt.onEnd(back.close)
    const info = back && (await attempt.until(ask(back.lamp, 'getSystemInfo', {}, homeLamp)))
    const offered = versionInHundredths(firmware.devVer)
    // The version counts more than the download, whose end a locked phone may have missed.
    const isOld = (version?: number) => (version === undefined ? !isFetched : version < offered)
    if (!info?.ok || isOld(info.data.currentVersion)) return attempt.fail('the lamp does not have the new firmware')
    noteVersion(device, firmware.devVer)
    attempt.succeed()
  }
