import type { BoundDevice } from '../devices/kinds/boundDevice'
import { isPhone } from '../devices/kinds/predicates'
import { getDeviceConfig, isMonitorDevice } from '../devices/kinds/registry'
import { getOtherMonitorDevice, getSleepAidAndMonitorDevice } from '../devices/scene/roles'
import { hasScreen } from '../ui/navigation'

/** "yyyy-MM-dd HH:mm:ss": the texts sort as the times do. */
const byAge = (one: BoundDevice, other: BoundDevice) => (other.createTime ?? '').localeCompare(one.createTime ?? '')

/** Only who has monitors of several kinds wants to know which is the main one. */
const hasRival = ({ deviceType }: BoundDevice) =>
  isMonitorDevice(deviceType) && !isPhone(getOtherMonitorDevice(deviceType).deviceType)

/** Where a tap on the device leads. */
function screenOf(device: BoundDevice) {
  const { detailScreen = '' } = getDeviceConfig(device.deviceType)
  if (hasScreen(detailScreen)) return detailScreen
  return hasRival(device) ? '/setmonitordevice' : undefined
}

/** The user's devices as their tab lists them, newest first. */
export function listedDevices(devices: BoundDevice[]) {
  const [, monitor] = getSleepAidAndMonitorDevice()
  return [...devices].sort(byAge).map((device) => ({
    device,
    isMainMonitor: device.deviceType === monitor.deviceType && hasRival(device),
    screen: screenOf(device),
  }))
}
