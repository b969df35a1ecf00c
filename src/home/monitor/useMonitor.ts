import { ref, watch } from 'vue'
import { renewDevices } from '../../devices/bound/loadDevices'
import { controlsOf } from '../../devices/capabilities/controlsOf'
import type { DeviceKindCode } from '../../devices/kinds/codes'
import { getDeviceConfig, isOverBluetooth } from '../../devices/kinds/registry'
import { hasBleDevice } from '../../devices/kinds/selection'
import type { DeviceLink } from '../../devices/links/deviceLink'
import { getSleepAidAndMonitorDevice } from '../../devices/scene/roles'
import { phone } from '../../platform/bridge/phone'
import { isIOS } from '../../platform/launch'
import { useRoot } from '../../store/root'
import { withdrawExplanation } from '../../ui/alerts/deviceQuestions'
import { useWhileOpen } from '../../ui/lifetime'
import { useNearby } from './useNearby'

/**
 * Asks for the Bluetooth permission. The page continues in any case. Without it the monitor is shown as not connected.
 */
function useBluetoothPermission() {
  const isAsked = ref(isIOS || !hasBleDevice(useRoot().deviceList))
  if (!isAsked.value) {
    useWhileOpen()(phone.ask('system/requestBlePermission')).then(() => {
      isAsked.value = true
    })
  }
  return isAsked
}

/**
 * Connects to a Bluetooth monitor. Most kinds also have an alert for when that fails, or when the connection is lost.
 */
function keepConnected(kind: DeviceKindCode, link: DeviceLink, mayConnect: () => boolean) {
  const { connect, explain } = useNearby(kind, link, getDeviceConfig(kind).lostQuietly)
  watch(
    () => mayConnect() && link.state,
    (state, before) => {
      // At first, and each time that Bluetooth is switched off or on.
      if (state && (!before || [before, state].includes('bluetoothOff'))) connect()
      else if (before === 'connected') explain()
    },
    { immediate: true },
  )
}

/** The user's main monitor, or the phone if there is none, with its controls. After a change the tab starts again. */
export function useMonitor() {
  const { monitor: device } = getSleepAidAndMonitorDevice()
  const controls = controlsOf(device)?.monitor
  const isAsked = useBluetoothPermission()
  const isNearby = isOverBluetooth(device.deviceType)
  if (controls && isNearby) {
    keepConnected(device.deviceType, controls.link, () => isAsked.value)
  } else controls?.link.connect()
  watch(
    () => controls?.link.state === 'connected',
    (isThere) => {
      if (!isThere) return
      renewDevices()
      // The failure may have been explained hours ago, while nobody was there.
      withdrawExplanation(device.deviceType)
    },
  )
  return { device, controls }
}
