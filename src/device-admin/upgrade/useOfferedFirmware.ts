import { shallowRef } from 'vue'
import { refreshBoundDeviceList } from '../../devices/bound/deviceList'
import { controlsOf } from '../../devices/capabilities/controlsOf'
import type { DeviceKindCode } from '../../devices/kinds/codes'
import { useRoot } from '../../devices/store/root'
import { useLatest } from '../../ui/lifetime'
import { goBackByPhone } from '../../ui/navigation'

export type Way = 'firmware' | 'firmwareAtOnce'

function find(kind: DeviceKindCode, way: Way) {
  const device = useRoot().getDevice(kind)
  const firmware = device?.upgradeInfo
  const update = device && controlsOf(device)?.[way]
  return device && firmware && update ? { device, firmware, update } : undefined
}

/**
 * The user's device of this kind, its new firmware, and the function that installs it. When the phone opens the screen
 * directly, the firmware has to be loaded first.
 */
export function useOfferedFirmware(kind: DeviceKindCode, way: Way) {
  const offered = shallowRef(find(kind, way))
  if (!offered.value) {
    useLatest()(refreshBoundDeviceList(), () => {
      offered.value = find(kind, way)
      if (!offered.value) goBackByPhone()
    })
  }
  return offered
}
