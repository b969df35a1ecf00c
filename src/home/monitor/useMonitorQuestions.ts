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

/** The shortest night that gets a report, in seconds. */
const MIN_NIGHT = 10_800

/** Asks the user about the night, the firmware and the report, one after the other. */
export function useMonitorQuestions(
  device: BoundDevice,
  controls: Monitor,
  sides: BedSides,
  sync: (byItself: boolean, endsNight: boolean) => Promise<unknown>,
) {
  const store = useRoot()
  const latest = useLatest()
  const offerFirmware = useFirmwareOffer(device)
  const { twoSided } = getDeviceConfig(device.deviceType)

  async function checkNight(since: number) {
    const sleptEnough = since > 0 && timestamp() - since > MIN_NIGHT
    // A Bluetooth monitor transfers its stored nights, and a monitor for one user ends the night without a question.
    if (isOverBluetooth(device.deviceType) ? controls.waitingNights : sleptEnough && !twoSided)
      await sync(true, sleptEnough)
    if (offerFirmware()) return
    const asks = sleptEnough && twoSided && store.showSleepThreeHoursTip && sides.shown === sides.own
    if (asks) askForReport(device, sides)
  }

  let wasConnected = false
  watch(
    () => controls.link.state === 'connected',
    (now) => {
      // After a reconnection a pillow may have new nights.
      if (now && (!wasConnected || controls.waitingNights)) {
        latest(controls.recordingSince(sides.own), checkNight)
      }
      wasConnected ||= now
    },
    { immediate: true },
  )
}
