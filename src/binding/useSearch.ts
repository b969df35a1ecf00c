import { ref, watch } from 'vue'
import { followNearby } from '../devices/links/search'
import { isOwn, isSame, type NewDevice, readNetwork, readNewDevice } from '../devices/onboarding/newDevice'
import { useRoot } from '../devices/store/root'
import { onForegroundChange } from '../platform/bridge/phone'
import { findNetworks, joinedNetwork, type WifiNetwork } from '../platform/kit/phoneWifi'
import { isIOS } from '../platform/launch'
import { findSearchObstacle } from '../platform/permissions'
import { askForBluetooth, explainObstacle } from '../ui/alerts/phoneQuestions'
import { onLeave, useHere, useLatest } from '../ui/lifetime'

/** A search that has found nothing ends after this time, in milliseconds. */
const SEARCH_TIMEOUT = 10_000
/** Without a Wi-Fi connection a phone needs longer to list the networks in range. */
const TIMEOUT_WITHOUT_WIFI = 22_000
/** After this time all devices in range have been found, in milliseconds. */
const ALL_FOUND = 5000

interface Search {
  fits: (newDevice: NewDevice) => boolean
  /** Milliseconds, instead of the default. */
  timeout?: number
  /** Called when no device was found in time. */
  onNothingFound: () => void
  /** Called when exactly one device is in range. */
  onOnlyOne?: (newDevice: NewDevice) => void
}

/** Searches for new devices in range, until the screen closes. */
export function useSearch({ fits, timeout, onNothingFound, onOnlyOne }: Search) {
  const store = useRoot()
  const latest = useLatest()
  const here = useHere()
  const found = ref<NewDevice[]>([])
  const searching = ref(false)
  /** Bluetooth or location is off. The search starts again when it is on. */
  let waitsForPhone = false
  let end = () => {}

  function stop() {
    end()
    end = () => {}
    searching.value = false
  }

  function note(newDevice: NewDevice) {
    const isKnown = found.value.some((other) => isSame(other, newDevice))
    if (!isKnown && fits(newDevice) && !isOwn(newDevice)) found.value.push(newDevice)
  }

  function noteNetworks(networks: WifiNetwork[]) {
    if (searching.value) for (const { ssid } of networks) note(readNetwork(ssid))
  }

  function search() {
    found.value = []
    const stopHearing = followNearby((device) => note(readNewDevice(device)))
    const usual = isIOS || joinedNetwork() ? SEARCH_TIMEOUT : TIMEOUT_WITHOUT_WIFI
    const isOver = setTimeout(() => {
      if (found.value.length) return
      stop()
      onNothingFound()
    }, timeout ?? usual)
    const isHeard = setTimeout(() => found.value.length === 1 && onOnlyOne?.(found.value[0]), ALL_FOUND)
    // An iPhone doesn't list the networks in range.
    if (!isIOS) here(findNetworks()).then(noteNetworks)
    end = () => {
      stopHearing()
      clearTimeout(isOver)
      clearTimeout(isHeard)
    }
  }

  function start() {
    stop()
    waitsForPhone = !store.bleEnable
    if (waitsForPhone) return askForBluetooth()
    searching.value = true
    latest(findSearchObstacle(), (obstacle) => {
      if (!searching.value) return
      if (!obstacle) return search()
      stop()
      waitsForPhone = true
      explainObstacle(obstacle)
    })
  }

  const goOn = () => {
    if (waitsForPhone) start()
  }
  watch(
    () => store.bleEnable,
    (on) => (on ? goOn() : searching.value && start()),
  )
  onLeave(onForegroundChange((foreground) => foreground && store.bleEnable && goOn()))
  onLeave(stop)
  start()
  return { found, searching, start, stop }
}
