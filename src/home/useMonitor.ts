import { watch } from 'vue'
import { controlsOf } from '../devices/families/controls'
import type { DeviceKindCode } from '../devices/kinds/codes'
import { getDeviceConfig } from '../devices/kinds/registry'
import type { DeviceLink } from '../devices/links/deviceLink'
import { getSleepAidAndMonitorDevice } from '../devices/scene/roles'
import { askForBluetooth } from '../ui/alerts/phoneQuestions'
import { useNearby } from './useNearby'

/** Bluetooth that is off is asked for, and once it is on the monitor is looked for. */
function followBluetooth(kind: DeviceKindCode, link: DeviceLink) {
  const connect = useNearby(kind, link)
  watch(
    () => link.state === 'bluetoothOff',
    (off) => (off ? askForBluetooth() : connect()),
    { immediate: true },
  )
}

/** The user's main monitor, or the phone in its place, and the way to it. A new choice counts from the next visit on. */
export function useMonitor() {
  const [, device] = getSleepAidAndMonitorDevice()
  const road = controlsOf(device)?.monitor
  if (road && getDeviceConfig(device.deviceType).bleApi) followBluetooth(device.deviceType, road.link)
  else road?.link.connect()
  return { device, road }
}
