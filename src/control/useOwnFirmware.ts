import { watch } from 'vue'
import { getDeviceConfig } from '../devices/kinds/registry'
import type { DeviceLink } from '../devices/links/deviceLink'
import { reportFirmwareOffer } from '../platform/bridge/firmwareOffer'
import type { BoundDevice } from '../platform/server/deviceRecords'
import { useFirmwareOffer } from '../ui/alerts/useFirmwareOffer'

/** For some kinds of device, offers new firmware on the device's own page as soon as the device is connected. */
export function useOwnFirmware(device: BoundDevice, link: DeviceLink) {
  if (getDeviceConfig(device.deviceType).firmwareTold !== 'onOwnPage') return
  const offer = useFirmwareOffer(device)
  watch(
    () => link.state === 'connected',
    (isThere) => isThere && offer() && reportFirmwareOffer(device.deviceType),
    { immediate: true },
  )
}
