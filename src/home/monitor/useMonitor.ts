import { ref, watch } from 'vue'
import { controlsOf } from '../../devices/capabilities/controlsOf'
import type { DeviceKindCode } from '../../devices/kinds/codes'
import { isOverBluetooth } from '../../devices/kinds/registry'
import { hasBleDevice } from '../../devices/kinds/selection'
import type { DeviceLink } from '../../devices/links/deviceLink'
import { getSleepAidAndMonitorDevice } from '../../devices/scene/roles'
import { useRoot } from '../../devices/store/root'
import { phone } from '../../platform/bridge/phone'
import { isIOS } from '../../platform/launch'
import { askForBluetooth } from '../../ui/alerts/phoneQuestions'
import { useLatest } from '../../ui/lifetime'
import { useNearby } from './useNearby'

/** Whatever the user decides, the page goes on: what can't be looked for is said not to be connected. */
function useBluetoothPermission() {
  const isAsked = ref(isIOS || !hasBleDevice(useRoot().deviceList))
  if (!isAsked.value) {
    useLatest()(phone.ask('system/requestBlePermission'), () => {
      isAsked.value = true
    })
  }
  return isAsked
}

/** Connects as soon as it may, and again with Bluetooth, which is asked for. Who walks away from the monitor is told. */
function followNearby(kind: DeviceKindCode, link: DeviceLink, mayConnect: () => boolean) {
  const { connect, explain } = useNearby(kind, link)
  watch(
    () => mayConnect() && link.state,
    (state, before) => {
      if (state === 'bluetoothOff') askForBluetooth()
      else if (state && (!before || before === 'bluetoothOff')) connect()
      else if (before === 'connected') explain()
    },
    { immediate: true },
  )
}

/** The user's main monitor, or the phone in its place, and the way to it. A new choice counts from the next visit on. */
export function useMonitor() {
  const [, device] = getSleepAidAndMonitorDevice()
  const road = controlsOf(device)?.monitor
  const isAsked = useBluetoothPermission()
  if (road && isOverBluetooth(device.deviceType)) {
    followNearby(device.deviceType, road.link, () => isAsked.value)
  } else road?.link.connect()
  return { device, road }
}
