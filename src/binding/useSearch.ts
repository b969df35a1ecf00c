import { ref, watch } from 'vue'
import { followNearby } from '../devices/links/search'
import { isOwn, isSameDevice, type NewDevice, readNetwork, readNewDevice } from '../devices/onboarding/newDevice'
import { onForegroundChange } from '../platform/bridge/phone'
import { findNetworks, joinedNetwork, type WifiNetwork } from '../platform/kit/phoneWifi'
import { isIOS } from '../platform/launch'
import { findSearchObstacle } from '../platform/permissions'
import { beginMoment, LONG_WAY, type Moment } from '../platform/time/moment'
import { useRoot } from '../store/root'
import { askForBluetooth, explainObstacle } from '../ui/alerts/phoneQuestions'
import { onLeave, useLatest, useWhileOpen } from '../ui/lifetime'

/** A search that has found nothing ends after this time, in milliseconds. */
const SEARCH_TIMEOUT = 10_000
/** Without a Wi-Fi connection a phone needs longer to list the networks in range. */
const TIMEOUT_WITHOUT_WIFI = 22_000
/** After this time all devices in range have been found, in milliseconds. */
const ALL_FOUND = 5000

interface Search {
  fits: (newDevice: NewDevice) => boolean
  /** Also finds devices that have opened a Wi-Fi network of their own. */
  listsNetworks: boolean
  /** Milliseconds, instead of the default. */
  timeout?: number
  /** Called when no device was found in time. */
  onNothingFound: () => void
  /**
   * Called when exactly one device is in range soon after the tap. One that comes near at night may be somebody else's.
   */
  onOnlyOne?: (newDevice: NewDevice) => void
  /** Begins only when the user taps. */
  waitsForTap?: boolean
}

/** Searches for devices in range, until the screen closes. Those of the user are found, too. */
export function useSearch({ fits, listsNetworks, timeout, onNothingFound, onOnlyOne, waitsForTap }: Search) {
  const store = useRoot()
  const latest = useLatest()
  const whileOpen = useWhileOpen()
  const found = ref<NewDevice[]>([])
  const searching = ref(false)
  /** The search starts again when the user comes back, who may have switched something on. */
  let isPaused = false
  let isInTime: Moment
  let end = () => {}
  const findObstacle = () => findSearchObstacle(listsNetworks)

  function stop() {
    end()
    end = () => {}
    searching.value = false
  }

  function pause() {
    stop()
    isPaused = true
  }

  function add(newDevice: NewDevice) {
    const isKnown = found.value.some((other) => isSameDevice(other, newDevice))
    if (!isKnown && fits(newDevice)) found.value.push(newDevice)
  }

  function noteNetworks(networks: WifiNetwork[]) {
    if (searching.value) for (const { ssid } of networks) add(readNetwork(ssid))
  }

  function search() {
    found.value = []
    const stopListening = followNearby((device) => add(readNewDevice(device)))
    // An iPhone doesn't list the networks in range.
    const looksForNetworks = listsNetworks && !isIOS
    const usual = !looksForNetworks || joinedNetwork() ? SEARCH_TIMEOUT : TIMEOUT_WITHOUT_WIFI
    const ending = setTimeout(() => {
      if (found.value.length) return
      pause()
      onNothingFound()
    }, timeout ?? usual)
    const choosing = setTimeout(() => {
      const [first, ...others] = found.value
      if (first && !others.length && !isOwn(first) && isInTime()) onOnlyOne?.(first)
    }, ALL_FOUND)
    if (looksForNetworks) whileOpen(findNetworks()).then(noteNetworks)
    end = () => {
      stopListening()
      clearTimeout(ending)
      clearTimeout(choosing)
    }
  }

  /** `tapped`: the moment in which the user has asked for it. */
  async function start(tapped = beginMoment(LONG_WAY)) {
    stop()
    isInTime = tapped
    isPaused = !store.bleEnable
    if (isPaused) return askForBluetooth()
    searching.value = true
    const obstacle = await latest(findObstacle())
    if (!searching.value) return
    if (!obstacle) return search()
    stop()
    // Not before that: the phone's own question for a permission also ends with a return to the app.
    const answer = await explainObstacle(obstacle)
    isPaused = answer === 'confirm'
    if (answer === 'solved') start(tapped)
  }

  watch(
    () => store.bleEnable,
    (on) => (on ? isPaused : searching.value) && start(isInTime),
  )
  onLeave(
    onForegroundChange((foreground) => {
      if (!foreground || !store.bleEnable) return
      // An iPhone stops searching while the app is in the background.
      const isStale = isIOS && searching.value && found.value.length > 0
      if (isPaused || isStale) start(isInTime)
    }),
  )
  onLeave(stop)
  if (!waitsForTap) start()
  return { found, searching, start, stop, findObstacle }
}
