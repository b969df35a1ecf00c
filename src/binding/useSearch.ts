import { ref, watch } from 'vue'
import { followNearby } from '../devices/links/search'
import { isOwn, isSame, type Newcomer, readNetwork, readNewcomer } from '../devices/newcomers/newcomer'
import { useRoot } from '../devices/store/root'
import { onForegroundChange } from '../platform/bridge/phone'
import { findNetworks, type WifiNetwork } from '../platform/kit/phoneWifi'
import { isIOS } from '../platform/launch'
import { findSearchObstacle } from '../platform/permissions'
import { askForBluetooth, explainObstacle } from '../ui/alerts/phoneQuestions'
import { onLeave, useHere, useLatest } from '../ui/lifetime'

/** Milliseconds until a search that has found nothing is over. One that has found something goes on. */
const PATIENCE = 10_000

/** Looks for new devices nearby, as long as the screen is there. `giveUp` is called when there are none. */
export function useSearch(fits: (newcomer: Newcomer) => boolean, giveUp: () => void) {
  const store = useRoot()
  const latest = useLatest()
  const here = useHere()
  const found = ref<Newcomer[]>([])
  const searching = ref(false)
  /** It begins again once the phone lets it. */
  let waitsForPhone = false
  let end = () => {}

  function stop() {
    end()
    end = () => {}
    searching.value = false
  }

  function note(newcomer: Newcomer) {
    const isKnown = found.value.some((other) => isSame(other, newcomer))
    if (!isKnown && fits(newcomer) && !isOwn(newcomer)) found.value.push(newcomer)
  }

  function noteNetworks(networks: WifiNetwork[]) {
    if (searching.value) for (const { ssid } of networks) note(readNetwork(ssid))
  }

  function search() {
    found.value = []
    const stopHearing = followNearby((device) => note(readNewcomer(device)))
    const timer = setTimeout(() => {
      if (found.value.length) return
      stop()
      giveUp()
    }, PATIENCE)
    // An iPhone tells nobody of the networks around it.
    if (!isIOS) here(findNetworks()).then(noteNetworks)
    end = () => {
      stopHearing()
      clearTimeout(timer)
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
