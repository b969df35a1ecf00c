import type { DeviceKindCode } from '../kinds/codes'
import { getDeviceConfig } from '../kinds/registry'
import { getSleepAidAndMonitorDevice } from '../scene/roles'

/** `always`: the music ends even if the user has switched that off. */
type Listener = (always: boolean) => void

const listeners = new Set<Listener>()

/** Calls `listener` when the monitor detects that the user has fallen asleep. Returns the undo. */
export function onAsleep(listener: Listener): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

/** Only the main monitor counts. Another one may be in the partner's bed. */
export function reportSleep(monitor: DeviceKindCode) {
  const {
    monitor: { deviceType: main },
  } = getSleepAidAndMonitorDevice()
  if (monitor !== main) return
  const { endsMusic = false } = getDeviceConfig(monitor)
  for (const listener of listeners) listener(endsMusic)
}
