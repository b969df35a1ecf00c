import { watch } from 'vue'
import { needsPhone } from '../devices/firmware/upgradeScreen'
import type { BoundDevice } from '../devices/kinds/boundDevice'
import type { DeviceLink } from '../devices/links/deviceLink'
import { noteFirmwareTold } from '../platform/bridge/firmwareTold'
import { useFirmwareOffer } from '../ui/alerts/useFirmwareOffer'

/** A device on Wi-Fi tells of its new firmware on its own page, as soon as it is there to fetch it. */
export function useOwnFirmware(device: BoundDevice, link: DeviceLink) {
  if (needsPhone(device)) return
  const offer = useFirmwareOffer(device)
  watch(
    () => link.state === 'connected',
    (isThere) => isThere && offer() && noteFirmwareTold(device.deviceType),
    { immediate: true },
  )
}
