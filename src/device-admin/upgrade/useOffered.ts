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
  const road = device && controlsOf(device)?.[way]
  return device && firmware && road ? { device, firmware, road } : undefined
}

/**
 * The user's device of this kind, what the server has for it, and the way there. The phone may open the screen before
 * anybody has asked the server.
 */
export function useOffered(kind: DeviceKindCode, way: Way) {
  const offered = shallowRef(find(kind, way))
  if (!offered.value) {
    useLatest()(refreshBoundDeviceList(), () => {
      offered.value = find(kind, way)
      if (!offered.value) goBackByPhone()
    })
  }
  return offered
}
