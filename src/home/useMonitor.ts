import { controlsOf } from '../devices/families/controls'
import { getSleepAidAndMonitorDevice } from '../devices/scene/roles'

/** The user's main monitor, or the phone in its place, and the way to it. A new choice counts from the next visit on. */
export function useMonitor() {
  const [, device] = getSleepAidAndMonitorDevice()
  const road = controlsOf(device)?.monitor
  road?.link.connect()
  return { device, road }
}
