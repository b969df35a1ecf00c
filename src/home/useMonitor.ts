import { watch } from 'vue'
import { roadTo } from '../devices/families/roads'
import { isPhone } from '../devices/kinds/predicates'
import { getSleepAidAndMonitorDevice } from '../devices/scene/roles'

/** The user's main monitor and the way to it, for one visit of the home page. */
export function useMonitor() {
  const [, device] = getSleepAidAndMonitorDevice()
  if (isPhone(device.deviceType)) return {}
  const road = roadTo(device)
  watch(
    () => road?.state === 'cutOff',
    (cutOff) => cutOff || road?.connect(),
    { immediate: true },
  )
  return { device, road }
}
