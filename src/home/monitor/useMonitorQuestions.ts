import { watch } from 'vue'
import type { Monitor, NightEnd } from '../../devices/capabilities/monitor'
import { getDeviceConfig, isOverBluetooth } from '../../devices/kinds/registry'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { timestamp } from '../../platform/time/clock'
import { useRoot } from '../../store/root'
import { useFirmwareOffer } from '../../ui/alerts/useFirmwareOffer'
import { useLatest } from '../../ui/lifetime'
import { cameAt, hasJustCome, hasJustReturned, hasStayed, isSeen } from '../../ui/presence'
import { askForReport } from './monitorQuestions'
import type { BedSides } from './useBedSides'

/** Only after this time the app may end the recording by itself, or ask about it, in seconds. */
const MIN_NIGHT = 10_800

/** Between these hours a user who looks at the app may have got up. Otherwise it is only a glance at the phone. */
const DAY = { begins: 5, ends: 20 }

function isDay(time = Date.now()) {
  const hour = new Date(time).getHours()
  return hour >= DAY.begins && hour < DAY.ends
}

/**
 * When the monitor connects, and when the user comes back: syncs the nights by itself, then offers new firmware, or
 * asks a user who has slept long enough whether the night is over.
 */
export function useMonitorQuestions(
  device: BoundDevice,
  controls: Monitor,
  sides: BedSides,
  sync: (byItself: boolean, mayEndNight: () => boolean) => Promise<NightEnd | undefined>,
  isSyncing: () => boolean,
) {
  const store = useRoot()
  const latest = useLatest()
  const offerFirmware = useFirmwareOffer(device)
  const { twoSided } = getDeviceConfig(device.deviceType)
  /** The monitor stores its nights until the phone fetches them. */
  const storesNights = Boolean(controls.waitingNights)

  /** The server has refused the nights. It isn't asked again before the user or the monitor is back. */
  let isRefused = false

  async function look() {
    const since = await latest(controls.recordingSince(sides.own))
    const hasSlept = Boolean(since) && timestamp() - Number(since) > MIN_NIGHT
    // The page is also open while the user sleeps, and the monitor may connect at any time.
    const hasCome = () => hasSlept && hasJustCome(store.listedSinceReturn)
    const mayEndNight = () => hasCome() && isDay(cameAt)
    // A Bluetooth monitor transfers its stored nights, and a monitor for one user ends the night without a question.
    const syncsByItself = isOverBluetooth(device.deviceType) ? storesNights : mayEndNight() && !twoSided
    if (syncsByItself) isRefused = (await sync(true, mayEndNight)) === 'serverAway'
    if (offerFirmware()) return
    const isHere = hasCome() || (hasSlept && hasJustReturned(store.listedSinceReturn))
    // Who looks at their phone again at night isn't asked.
    const mayAsk = isHere && (isDay() || hasStayed())
    const asks = mayAsk && twoSided && store.showSleepThreeHoursTip && sides.shown === sides.own
    // After a tap on "Sync" the night is ending already.
    if (asks && !isSyncing()) askForReport(device, sides)
  }

  /** Nights of a Bluetooth monitor also need the network. */
  const canLook = () => isSeen.value && controls.link.state === 'connected' && (!storesNights || store.networkState)
  /**
   * When the server has last said whose the monitor is; 0 while that isn't certain, or the app can't look at the
   * monitor.
   */
  const knownAt = () => (canLook() ? store.devicesListedAt : 0)
  watch(
    knownAt,
    (now, before) => {
      // The monitor may have ended a night since the last list, or the user has come while the server refused the list.
      if (now && (!before || (storesNights && !isRefused))) look()
    },
    { immediate: true },
  )
}
