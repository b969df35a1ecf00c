import type { DeviceKindCode } from '../kinds/codes'
import { getDeviceConfig } from '../kinds/registry'
import { getSleepAidAndMonitorDevice } from '../scene/roles'

/** `always`: also where the user lets music play on for sleepers. */
type Hear = (always: boolean) => void

const listeners = new Set<Hear>()

/** Hears when a monitor finds its user asleep: what only helped to get there may end. Answers the undo. */
export function onAsleep(hear: Hear): () => void {
  listeners.add(hear)
  return () => listeners.delete(hear)
}

/** Only the user's main monitor counts: another one may lie under their partner. */
export function tellAsleep(monitor: DeviceKindCode) {
  const [, { deviceType: main }] = getSleepAidAndMonitorDevice()
  if (monitor !== main) return
  const { endsMusic = false } = getDeviceConfig(monitor)
  for (const hear of listeners) hear(endsMusic)
}
