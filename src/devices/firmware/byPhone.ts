import { watch } from 'vue'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { MS_PER_MINUTE, MS_PER_SECOND } from '../../platform/time/units'
import { useRoot } from '../../store/root'
import type { Attempt } from '../attempt'
import type { FirmwareUpdate } from '../capabilities/firmware'
import { isUpToDate, noteVersion, versionOf } from '../deviceVersion'
import type { DeviceLink } from '../links/deviceLink'
import { downloadFirmware, type SendFirmware } from './firmwareFile'

/** The percentage at which the phone has the file. */
const PREPARED = 15

/** Milliseconds that a device takes to restart with its new firmware. */
const RESTART = 15 * MS_PER_SECOND

export interface FirmwareLink extends DeviceLink {
  /** The most bytes in one message. Known once the device is connected. */
  readonly mtu: number
  whileConnected(visit: () => () => void): () => void
  disconnect(): void
  /** Reconnects after this time, once the device has restarted. Returns whether that succeeds. */
  restart(milliseconds: number): Promise<boolean>
}

/** From now on the attempt ends with the user's login, not with the screen. */
function keepInBackground(attempt: Attempt) {
  const store = useRoot()
  attempt.shown.inBackground = true
  attempt.onEnd(
    watch(
      () => store.logins,
      () => attempt.end(),
    ),
  )
}

/** Devices on Bluetooth get their firmware from the phone. */
export const byPhone =
  (
    link: FirmwareLink,
    device: BoundDevice,
    send: SendFirmware,
    /** Runs when the device is back. Even if it fails, the upgrade has succeeded. */
    afterUpgrade?: (versionBefore: string) => Promise<unknown>,
  ): FirmwareUpdate =>
  async (attempt, firmware) => {
    const { shown } = attempt
    attempt.climbTo(PREPARED, MS_PER_SECOND)
    attempt.limit(5 * MS_PER_MINUTE)
    const isBeforeRestart = () => shown.stage !== 'restarting'
    attempt.onEnd(
      watch(
        () => useRoot().bleEnable,
        (on) => on || (isBeforeRestart() && attempt.fail('Bluetooth went off')),
      ),
    )
    if (!(await attempt.until(link.connect()))) return attempt.fail('the device is out of reach')
    // An earlier attempt may have succeeded, and only its last answer was lost.
    if (isUpToDate(device, firmware.devVer)) return attempt.succeed()

    const before = versionOf(device)
    // A device that waits for the rest of a file does nothing else, until it is disconnected.
    attempt.onEnd(() => isBeforeRestart() && link.disconnect())
    const file = await attempt.until(downloadFirmware(firmware))
    if (!file) return attempt.fail('the firmware could not be downloaded completely')

    shown.stage = 'underWay'
    let prepared: number | undefined
    const isWhole = await send(attempt, file, (percent) => {
      attempt.stopClimb()
      prepared ??= shown.percent
      shown.percent = Math.min(99, prepared + Math.floor((percent * (100 - prepared)) / 100))
    })
    if (isWhole === false) return attempt.fail('the device did not take the firmware')

    shown.stage = 'restarting'
    keepInBackground(attempt)
    attempt.limit(2 * MS_PER_MINUTE)
    // If the device is out of reach now, it still has the whole file, and only the phone can tell the server.
    if (!(await attempt.until(link.restart(RESTART))) && isWhole) noteVersion(device, firmware.devVer)
    if (!isUpToDate(device, firmware.devVer)) return attempt.fail('the device came back with its old firmware')
    if (afterUpgrade && link.state === 'connected') await attempt.until(afterUpgrade(before))
    attempt.succeed()
  }
