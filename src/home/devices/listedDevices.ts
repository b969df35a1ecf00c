import { getDeviceConfig } from '../../devices/kinds/registry'
import { hasRival } from '../../devices/kinds/selection'
import { getSleepAidAndMonitorDevice } from '../../devices/scene/roles'
import type { BoundDevice } from '../../platform/server/deviceRecords'

/** "yyyy-MM-dd HH:mm:ss" can be sorted as text. */
const byAge = (one: BoundDevice, other: BoundDevice) => (other.createTime ?? '').localeCompare(one.createTime ?? '')

/** The devices for the device tab, newest first. */
export function listedDevices(devices: BoundDevice[]) {
  const { monitor } = getSleepAidAndMonitorDevice()
  return [...devices].sort(byAge).map((device) => ({
    device,
    isMainMonitor: device.deviceType === monitor.deviceType && hasRival(device, devices),
    screen: getDeviceConfig(device.deviceType).detailScreen,
  }))
}
