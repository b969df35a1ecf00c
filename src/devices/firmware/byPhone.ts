import { watch } from 'vue'
import type { Attempt } from '../attempt'
import type { FirmwareUpdate } from '../capabilities/firmware'
import type { BoundDevice } from '../kinds/boundDevice'
import type { DeviceLink } from '../links/deviceLink'
import { isUpToDate, noteVersion, versionOf } from '../store/deviceVersion'
import { useRoot } from '../store/root'
import { fetchFirmware, type Transfer } from './delivery'

const SECOND = 1000
const MINUTE = 60 * SECOND

/** The part of the way that is done once the phone has the file, in percent. */
const PREPARED = 15

/** Milliseconds that a device needs until it is there again with its new firmware. */
const RESTART = 15 * SECOND

export interface FirmwareLink extends DeviceLink {
  /** Bytes that fit into one message; known once the device is connected. */
  readonly mtu: number
  whileConnected(visit: () => () => void): () => void
  disconnect(): void
  restart(milliseconds: number): Promise<boolean>
}

/** From now on it belongs to the user, not to a screen. */
function letGoOn(attempt: Attempt) {
  const store = useRoot()
  attempt.shown.inBackground = true
  attempt.onEnd(
    watch(
      () => store.logins,
      () => attempt.end(),
    ),
  )
}

/** Devices that only a phone nearby can reach get their firmware from it. */
export const byPhone =
  (
    link: FirmwareLink,
    device: BoundDevice,
    transfer: Transfer,
    /** The device is there again. Whatever comes of this, it has its firmware. */
    settleIn?: (versionBefore: string) => Promise<unknown>,
  ): FirmwareUpdate =>
  async (attempt, firmware) => {
    const { shown } = attempt
    attempt.climbTo(PREPARED, SECOND)
    attempt.limit(5 * MINUTE)
    const isOnIt = () => shown.stage !== 'restarting'
    attempt.onEnd(
      watch(
        () => useRoot().bleEnable,
        (on) => on || (isOnIt() && attempt.fail('Bluetooth went off')),
      ),
    )
    if (!(await attempt.until(link.connect()))) return attempt.fail('the device is out of reach')
    // An earlier try may have come to a good end, and only its last answer got lost.
    if (isUpToDate(device, firmware.devVer)) return attempt.succeed()

    const before = versionOf(device)
    // A device that waits for the rest of a file does nothing else.
    attempt.onEnd(() => isOnIt() && link.disconnect())
    const file = await attempt.until(fetchFirmware(firmware))
    if (!file) return attempt.fail('the firmware could not be had whole')

    shown.stage = 'underWay'
    let prepared: number | undefined
    const isWhole = await transfer(attempt, file, (percent) => {
      attempt.stopClimb()
      prepared ??= shown.percent
      shown.percent = Math.min(99, prepared + Math.floor((percent * (100 - prepared)) / 100))
    })
    if (!isWhole) return attempt.fail('the device did not take the firmware')

    shown.stage = 'restarting'
    letGoOn(attempt)
    attempt.limit(2 * MINUTE)
    // Out of reach by now, it still has the whole file, and nobody else tells the server.
    if (!(await attempt.until(link.restart(RESTART)))) noteVersion(device, firmware.devVer)
    if (!isUpToDate(device, firmware.devVer)) return attempt.fail('the device came back with its old firmware')
    if (settleIn && link.state === 'connected') await attempt.until(settleIn(before))
    attempt.succeed()
  }
