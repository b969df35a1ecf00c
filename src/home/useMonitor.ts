import { watch } from 'vue'
import { roadTo } from '../devices/families/roads'
import { getSleepAidAndMonitorDevice } from '../devices/scene/roles'

/** The user's main monitor, or the phone in its place, and the way to it. A new choice counts from the next visit on. */
export function useMonitor() {
  const [, device] = getSleepAidAndMonitorDevice()
  const road = roadTo(device)
  watch(
    () => road?.state === 'cutOff',
    (cutOff) => cutOff || road?.connect(),
    { immediate: true },
  )
  return { device, road }
}
