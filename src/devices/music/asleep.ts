import type { DeviceKindCode } from '../kinds/codes'
import { getDeviceConfig } from '../kinds/registry'
import { getSleepAidAndMonitorDevice } from '../scene/roles'

/** `always`: the music ends even if the user has switched that off. */
type Hear = (always: boolean) => void

const listeners = new Set<Hear>()

/** Calls `hear` when the monitor detects that the user has fallen asleep. Returns the undo. */
export function onAsleep(hear: Hear): () => void {
  listeners.add(hear)
  return () => listeners.delete(hear)
}

/** Only the main monitor counts. Another one may be in the partner's bed. */
export function reportSleep(monitor: DeviceKindCode) {
  const [, { deviceType: main }] = getSleepAidAndMonitorDevice()
  if (monitor !== main) return
  const { endsMusic = false } = getDeviceConfig(monitor)
  for (const hear of listeners) hear(endsMusic)
}
