import type { BoundDevice } from '../../platform/server/deviceRecords'
import { recordsNow } from '../bound/workingHours'
import { controlsOf } from '../capabilities/controlsOf'
import type { Monitor } from '../capabilities/monitor'
import { getDeviceConfig } from '../kinds/registry'

/**
 * Milliseconds. Connecting over Bluetooth alone may take twenty seconds. A device that hasn't answered by then can't be
 * upgraded either.
 */
const TIMEOUT = 30_000
const TRIES = 3

/** A connected monitor is asked again, since an answer may get lost. */
async function recordingOf(monitor: Monitor, side: number): Promise<number | undefined> {
  for (let tries = 1; ; tries++) {
    const since = await monitor.recordingSince(side)
    if (since !== undefined || tries === TRIES || monitor.link.state !== 'connected') return since
  }
}

/**
 * Whether an upgrade would interrupt a monitor while it records a night; `undefined` if the monitor doesn't tell.
 */
export async function interruptsNight(device: BoundDevice): Promise<boolean | undefined> {
  const { clipOn, twoSided } = getDeviceConfig(device.deviceType)
  if (clipOn) return recordsNow(device.deviceId)
  const monitor = controlsOf(device)?.monitor
  if (!monitor) return false
  const sides = twoSided ? [0, 1] : [0]
  const nights = Promise.all(sides.map((side) => recordingOf(monitor, side)))
  const tooLate = new Promise<undefined[]>((resolve) => setTimeout(resolve, TIMEOUT, [undefined]))
  const reported = await Promise.race([nights, tooLate])
  if (reported.some(Boolean)) return true
  return reported.includes(undefined) ? undefined : false
}
