import { upgradeScreenOf } from '../devices/firmware/upgradeScreen'
import { hasNewFirmware } from '../devices/onboarding/bind'
import type { BedPlaces } from '../devices/onboarding/onboarding'
import type { BoundDevice } from '../platform/server/deviceRecords'
import type { Moment } from '../platform/time/moment'
import { celebrate } from '../ui/alerts/newDevice'
import { useSleepGuard } from '../ui/alerts/useUpdate'
import { useWhileOpen } from '../ui/lifetime'
import { replace } from '../ui/navigation'

/**
 * Continues after a device was added: with its new firmware, or with the success message. With `later` the home page
 * offers the firmware.
 */
export function useDeviceAdded(firmware: 'atOnce' | 'later' = 'atOnce') {
  const whileOpen = useWhileOpen()
  const mayBegin = useSleepGuard()

  return async (device: BoundDevice, isInTime: Moment, bed?: BedPlaces, addMore?: () => unknown) => {
    const isOffered = hasNewFirmware(device)
    const screen = firmware === 'atOnce' && (await whileOpen(isOffered)) && upgradeScreenOf(device)
    if (!screen || !isInTime()) return celebrate(device, bed, addMore)
    // Somebody else may be asleep in the same bed.
    const moment = bed?.taken.length ? await mayBegin(device, { isInTime, byItself: true }) : isInTime
    if (moment) replace(screen, { deviceType: device.deviceType, fromWhere: 'addDevice', bed, isInTime: moment })
    else celebrate(device, bed, addMore)
  }
}
