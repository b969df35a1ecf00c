import { ref } from 'vue'
import { Attempt } from '../devices/attempt'
import type { DeviceKindCode } from '../devices/kinds/codes'
import { getDeviceConfig, needsOwnNetwork } from '../devices/kinds/registry'
import { addNearbyDevice, type NextStep, type Stage } from '../devices/onboarding/addNearbyDevice'
import { isOwn, type NewDevice } from '../devices/onboarding/newDevice'
import type { AddFailure } from '../devices/onboarding/onboarding'
import { disconnect } from '../devices/onboarding/setupLink'
import { t } from '../i18n'
import { readBluetooth } from '../store/followPhone'
import { useRoot } from '../store/root'
import { ask } from '../ui/alerts/ask'
import { explainConnection } from '../ui/alerts/deviceQuestions'
import { toast } from '../ui/components/toast'
import { onLeave, useWhileOpen } from '../ui/lifetime'
import { go, onScreenChange } from '../ui/navigation'
import { continuesSetUp } from './setUpNavigation'
import { useDeviceAdded } from './useDeviceAdded'
import type { useSearch } from './useSearch'

// Disconnect from the device on all screens that don't continue its set-up.
onScreenChange((path) => continuesSetUp(path) || disconnect())

/**
 * Adds the device that the user has tapped, or explains why that isn't possible. When Bluetooth or location is off, the
 * search explains that and continues afterwards. `kind`: the user has chosen this kind of device by hand.
 */
export function useAddDevice(
  search: Pick<ReturnType<typeof useSearch>, 'start' | 'stop' | 'findObstacle'>,
  kind?: DeviceKindCode,
) {
  const store = useRoot()
  const whileOpen = useWhileOpen()
  // Only a user who was guided step by step expects an update to be one of the steps.
  const isGuided = kind !== undefined && getDeviceConfig(kind).installTip
  const onAdded = useDeviceAdded(isGuided ? 'atOnce' : 'later')
  const stage = ref<Stage>()
  let attempt = new Attempt()

  function goOn({ device, next, bed }: NextStep) {
    if (next === 'wifi') return go('/confignetwork', { device, bed })
    if (next === 'side') return go('/selectleftright', { device, bed })
    return onAdded(device, attempt.isInTime, bed, kind ? undefined : search.start)
  }

  async function explain(newDevice: NewDevice, failure: AddFailure) {
    if (failure.why === 'refused') return toast(failure.serverMessage ?? t('login_fail'))
    if (!store.bleEnable || (await whileOpen(search.findObstacle()))) return search.start(attempt.isInTime)
    if (await explainConnection(newDevice.deviceType)) add(newDevice)
  }

  async function add(newDevice: NewDevice) {
    if (isOwn(newDevice) || store.hasDevice(newDevice.deviceType)) return ask({ content: 'tips_has_common_device' })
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
  return { stage, add }
}
