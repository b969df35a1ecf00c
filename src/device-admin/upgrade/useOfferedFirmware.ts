import { shallowRef } from 'vue'
import { refreshBoundDeviceList } from '../../devices/bound/deviceList'
import { controlsOf } from '../../devices/capabilities/controlsOf'
import type { DeviceKindCode } from '../../devices/kinds/codes'
import { useRoot } from '../../store/root'
import { useWhileOpen } from '../../ui/lifetime'
import { goBack } from '../../ui/navigation'

export type Updater = 'firmware' | 'firmwareAtOnce'

function find(kind: DeviceKindCode, updater: Updater) {
  const device = useRoot().getDevice(kind)
  const firmware = device?.upgradeInfo
  const update = device && controlsOf(device)?.[updater]
  return device && firmware && update ? { device, firmware, update } : undefined
}

/**
 * The user's device of this kind, its new firmware, and the function that installs it. When the phone opens the screen
 * directly, the firmware has to be loaded first.
 */
export function useOfferedFirmware(kind: DeviceKindCode, updater: Updater) {
  const offered = shallowRef(find(kind, updater))
  if (!offered.value) {
    useWhileOpen()(refreshBoundDeviceList()).then(() => {
      offered.value = find(kind, updater)
      if (!offered.value) goBack()
    })
  }
  return offered
}
