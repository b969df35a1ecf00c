import { watch } from 'vue'
import type { Monitor } from '../../devices/capabilities/monitor'
import { getDeviceConfig, isOverBluetooth } from '../../devices/kinds/registry'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { MS_PER_SECOND } from '../../platform/time/units'
import { useRoot } from '../../store/root'
import { useFirmwareOffer } from '../../ui/alerts/useFirmwareOffer'
import { useLatest } from '../../ui/lifetime'
import { delaysUntil, hasJustCome, hasJustReturned } from '../../ui/presence'
import { askForReport } from './monitorQuestions'
import type { BedSides } from './useBedSides'

/** Only after this time the app may end the recording by itself, or ask about it, in seconds. */
const MIN_NIGHT = 10_800

/** Between these hours a user who returns to the app may have got up. Otherwise it is only a glance at the phone. */
const DAY = { begins: 5, ends: 20 }

function isDay() {
  const hour = new Date().getHours()
  return hour >= DAY.begins && hour < DAY.ends
}

/**
 * When the monitor connects, and when the user comes back: syncs the nights by itself, then offers new firmware, or asks
 * a user who has slept long enough whether the night is over.
 */
export function useMonitorQuestions(
  device: BoundDevice,
  controls: Monitor,
  sides: BedSides,
  sync: (byItself: boolean, mayEndNight: () => boolean) => Promise<unknown>,
) {
  const store = useRoot()
  const latest = useLatest()
  const offerFirmware = useFirmwareOffer(device)
  const { twoSided } = getDeviceConfig(device.deviceType)
  /** The monitor stores its nights until the phone fetches them. */
  const storesNights = Boolean(controls.waitingNights)
  /** A night may be over each time that the monitor connects, and each time that the user comes back. */
  const looksAgain = storesNights || twoSided

  /**
   * The time as if the server had said at once whose the monitor is. A user who comes in the morning may have to wait for
   * that, and looks at something else meanwhile. They get the night all the same. At night a return is only a glance.
   */
  function promptTimes() {
    const { coming, returning } = delaysUntil(store.devicesCertainSince)
    const now = Date.now()
    return { coming: now - (isDay() ? coming : Math.min(coming, returning)), returning: now - returning }
  }

  async function checkNight(since = 0) {
    const { coming, returning } = promptTimes()
    const sleptUntil = (time: number) => since > 0 && time / MS_PER_SECOND - since > MIN_NIGHT
    // The page is also open while the user sleeps, and the monitor may connect at any time.
    const mayEndNight = () => sleptUntil(coming) && hasJustCome(promptTimes().coming)
    // A Bluetooth monitor transfers its stored nights, and a monitor for one user ends the night without a question.
    const syncsByItself = isOverBluetooth(device.deviceType) ? storesNights : mayEndNight() && !twoSided
    if (syncsByItself) await sync(true, mayEndNight)
    if (offerFirmware()) return
    const mayAsk = mayEndNight() || (sleptUntil(returning) && hasJustReturned(promptTimes().returning) && isDay())
    const asks = mayAsk && twoSided && store.showSleepThreeHoursTip && sides.shown === sides.own
    if (asks) askForReport(device, sides)
  }

  /**
   * Nights of a Bluetooth monitor also need the network, which may come back later. At each return of the user this is false
   * until the server has said whose the monitor is. So the monitor is looked at again then.
   */
  const canLook = () =>
    controls.link.state === 'connected' && store.devicesCertainSince > 0 && (!storesNights || store.networkState)
  const look = () => latest(controls.recordingSince(sides.own)).then(checkNight)
  let isChecked = false
  watch(
    canLook,
    (now) => {
      if (now && (!isChecked || looksAgain)) look()
      isChecked ||= now
    },
    { immediate: true },
  )
}
