import { ref } from 'vue'
import { Attempt } from '../devices/attempt'
import { needsOwnNetwork } from '../devices/kinds/registry'
import { type AddFailure, addNearbyDevice, type NextStep, type Stage } from '../devices/onboarding/addNearbyDevice'
import type { NewDevice } from '../devices/onboarding/newDevice'
import { disconnect } from '../devices/onboarding/setupLink'
import { readBluetooth } from '../devices/store/phoneState'
import { useRoot } from '../devices/store/root'
import { t } from '../i18n'
import { findSearchObstacle } from '../platform/permissions'
import { ask } from '../ui/alerts/ask'
import { explainConnection } from '../ui/alerts/deviceQuestions'
import { toast } from '../ui/components/toast'
import { onLeave, useHere } from '../ui/lifetime'
import { go, onScreenChange } from '../ui/navigation'
import { useArrival } from './useArrival'
import { keepsMeeting } from './wayOut'

// A device is left alone wherever nobody goes on with it.
onScreenChange((path) => keepsMeeting(path) || disconnect())

/**
 * Brings a device home that the user has tapped, and says what stands in the way. What the phone lacks is said by the search,
 * which goes on when it is there. `byHand`: they have chosen the kind, and this screen finds no other.
 */
export function useHomecoming(search: { start: () => void; stop: () => void }, byHand: boolean) {
  const store = useRoot()
  const here = useHere()
  const arrive = useArrival(byHand ? 'atOnce' : 'later')
  const stage = ref<Stage>()
  let attempt = new Attempt()

  function goOn({ device, next, bed }: NextStep) {
    if (next === 'wifi') return go('/confignetwork', { device, bed })
    if (next === 'side') return go('/selectleftright', { device, bed })
    return arrive(device, bed, byHand ? undefined : search.start)
  }

  async function explain(newDevice: NewDevice, hindrance: AddFailure) {
    if (hindrance.why === 'refused') return toast(hindrance.said ?? t('login_fail'))
    if (!store.bleEnable || (await here(findSearchObstacle()))) return search.start()
    if (await explainConnection(newDevice.deviceType)) bring(newDevice)
  }

  async function bring(newDevice: NewDevice) {
    if (store.hasDevice(newDevice.deviceType)) return ask({ content: 'tips_has_common_device' })
    if (!newDevice.address || needsOwnNetwork(newDevice.deviceType)) {
      return go('/confignetwork', { deviceType: newDevice.deviceType })
    }
    readBluetooth()
    if (!store.bleEnable) return search.start()
    if (!store.networkState) return toast(t('login_fail'))
    search.stop()
    attempt.end()
    attempt = new Attempt()
    const tell = (now: Stage) => {
      stage.value = now
    }
    const outcome = await attempt.until(addNearbyDevice(attempt, newDevice, tell))
    if (outcome.ok) await goOn(outcome.data)
    else explain(newDevice, outcome)
    stage.value = undefined
    attempt.end()
  }

  onLeave(() => attempt.end())
  return { stage, bring }
}
