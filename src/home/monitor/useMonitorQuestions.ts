import { watch } from 'vue'
import type { Monitor } from '../../devices/capabilities/monitor'
import type { BoundDevice } from '../../devices/kinds/boundDevice'
import { getDeviceConfig, isOverBluetooth } from '../../devices/kinds/registry'
import { useRoot } from '../../devices/store/root'
import { timestamp } from '../../platform/time/clock'
import { useFirmwareOffer } from '../../ui/alerts/useFirmwareOffer'
import { useLatest } from '../../ui/lifetime'
import { askForReport } from './monitorQuestions'
import type { BedSides } from './useBedSides'

/** Seconds of sleep that are enough for a report. */
const ENOUGH = 10_800

/** Puts what there is to ask about the monitor before the user, each question at its moment and one after the other. */
export function useMonitorQuestions(
  device: BoundDevice,
  road: Monitor,
  sides: BedSides,
  sync: (byItself: boolean, endsNight: boolean) => Promise<unknown>,
) {
  const store = useRoot()
  const latest = useLatest()
  const offerFirmware = useFirmwareOffer(device)
  const { twoSided } = getDeviceConfig(device.deviceType)

  async function checkNight(since: number) {
    const sleptEnough = since > 0 && timestamp() - since > ENOUGH
    // A monitor for one ends the night without asking, and a pillow hands over what it has kept.
    if (isOverBluetooth(device.deviceType) ? road.waitingNights : sleptEnough && !twoSided)
      await sync(true, sleptEnough)
    if (offerFirmware()) return
    const asks = sleptEnough && twoSided && store.showSleepThreeHoursTip && sides.shown === sides.own
    if (asks) askForReport(device, sides)
  }

  let wasConnected = false
  watch(
    () => road.link.state === 'connected',
    (now) => {
      // Whoever comes back to a pillow finds the nights that are still there.
      if (now && (!wasConnected || road.waitingNights)) {
        latest(road.recordingSince(sides.own), checkNight)
      }
      wasConnected ||= now
    },
    { immediate: true },
  )
}
