import { recordsNow } from '../bound/workingHours'
import { controlsOf } from '../capabilities/controlsOf'
import type { BoundDevice } from '../kinds/boundDevice'
import { getDeviceConfig } from '../kinds/registry'

/**
 * Milliseconds. Connecting over Bluetooth alone may take twenty seconds. A device that hasn't answered by then can't be
 * upgraded either.
 */
const TIMEOUT = 30_000

/** Whether an upgrade would interrupt a monitor while it records a night. */
export async function interruptsNight(device: BoundDevice): Promise<boolean> {
  const { clipOn, twoSided } = getDeviceConfig(device.deviceType)
  if (clipOn) return recordsNow(device.deviceId)
  const monitor = controlsOf(device)?.monitor
  if (!monitor) return false
  const sides = twoSided ? [0, 1] : [0]
  const nights = Promise.all(sides.map((side) => monitor.recordingSince(side)))
  const tooLate = new Promise<number[]>((resolve) => setTimeout(resolve, TIMEOUT, []))
  return (await Promise.race([nights, tooLate])).some((since) => since > 0)
}
