import { recordsNow } from '../bound/workingHours'
import { controlsOf } from '../capabilities/controlsOf'
import type { BoundDevice } from '../kinds/boundDevice'
import { getDeviceConfig } from '../kinds/registry'

/** Milliseconds. What can't be reached by then gets no firmware either. */
const PATIENCE = 5000

/** Whether new firmware would interrupt a monitor while it records somebody's sleep. */
export async function interruptsNight(device: BoundDevice): Promise<boolean> {
  const { clipOn, twoSided } = getDeviceConfig(device.deviceType)
  if (clipOn) return recordsNow(device.deviceId)
  const monitor = controlsOf(device)?.monitor
  if (!monitor) return false
  const sides = twoSided ? [0, 1] : [0]
  const nights = Promise.all(sides.map((side) => monitor.recordingSince(side)))
  const tooLate = new Promise<number[]>((resolve) => setTimeout(resolve, PATIENCE, []))
  return (await Promise.race([nights, tooLate])).some((since) => since > 0)
}
