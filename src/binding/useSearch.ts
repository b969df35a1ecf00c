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

/** Milliseconds until a search that has found nothing is over. One that has found something goes on. */
const PATIENCE = 10_000
/** Out of the Wi-Fi a phone needs longer to hear of the networks around it. */
const PATIENCE_OUTSIDE = 22_000
/** Milliseconds in which whatever lies nearby has been heard. */
const HEARD = 5000

interface Search {
  fits: (newDevice: NewDevice) => boolean
  /** In place of the usual milliseconds. */
  patience?: number
  /** There is nothing. */
  giveUp: () => void
  /** There is only this one. */
  takeOnly?: (newDevice: NewDevice) => void
}

/** Looks for new devices nearby, as long as the screen is there. */
export function useSearch({ fits, patience, giveUp, takeOnly }: Search) {
  const store = useRoot()
  const latest = useLatest()
  const here = useHere()
  const found = ref<NewDevice[]>([])
  const searching = ref(false)
  /** It begins again once the phone lets it. */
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
    const usual = isIOS || joinedNetwork() ? PATIENCE : PATIENCE_OUTSIDE
    const isOver = setTimeout(() => {
      if (found.value.length) return
      stop()
      giveUp()
    }, patience ?? usual)
    const isHeard = setTimeout(() => found.value.length === 1 && takeOnly?.(found.value[0]), HEARD)
    // An iPhone tells nobody of the networks around it.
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
