import { computed, shallowRef } from 'vue'
import { Attempt } from '../devices/attempt'
import { keepList } from '../devices/bound/keptList'
import { updateDeviceWifi } from '../devices/bound/wifiName'
import { type Bed, welcomeOf } from '../devices/families/welcome'
import type { BoundDevice } from '../devices/kinds/boundDevice'
import { getDeviceConfig } from '../devices/kinds/registry'
import { bindDevice } from '../devices/newcomers/bind'
import type { HomeNetwork } from '../devices/newcomers/setUpRoad'
import { useRoot } from '../devices/store/root'
import { t } from '../i18n'
import { toast } from '../ui/components/toast'
import { onLeave } from '../ui/lifetime'
import { type Query, replace } from '../ui/navigation'
import { useBackKey } from '../ui/useBackKey'
import { useArrival } from './useArrival'
import { leaveSetUp } from './wayOut'

const SECOND = 1000
/** Within this a device has come home, or won't. */
const PATIENCE = 150 * SECOND
/** A server that takes longer has been asked in vain, and nobody is held up for it. */
const BIND_PATIENCE = 65 * SECOND

export interface Pairing extends Query {
  deviceType: string
  /** Unknown until it is met in its own network. */
  device?: BoundDevice
  bed?: Bed
  home: HomeNetwork
  /** `configWifi`: the device is the user's already, and moves. */
  fromWhere?: string
}

/** Brings a device into the home's Wi-Fi, and a new one to its user. Nobody leaves meanwhile. */
export function usePairing({ deviceType, device, bed, home, fromWhere }: Pairing) {
  const attempt = shallowRef(new Attempt())
  const arrive = useArrival()
  const { twoSided } = getDeviceConfig(Number(deviceType))

  function move(moved: BoundDevice) {
    const { deviceName, wifiName } = moved
    updateDeviceWifi(moved)
    useRoot().UPDATE_DEVICE({ deviceName, deviceType: moved.deviceType, wifiName })
    keepList()
    attempt.value.succeed()
  }

  async function bind(found: BoundDevice) {
    const { value: running } = attempt
    running.limit(BIND_PATIENCE)
    const own: BoundDevice = twoSided ? { ...found, deviceSingleORDouble: 'single', leftRight: 0 } : found
    const answer = await running.until(bindDevice(own))
    if (!answer.ok) return running.fail(answer.said ?? 'offline')
    running.succeed()
    updateDeviceWifi(own)
    arrive(own, bed)
  }

  async function start() {
    const running = new Attempt()
    attempt.value = running
    running.limit(PATIENCE)
    running.climbTo(99, PATIENCE / 100)
    const { setUp, ownNetwork } = await running.until(welcomeOf(Number(deviceType)))
    const road = device && setUp ? setUp(device) : ownNetwork
    if (!road) return running.fail('away')
    const found = await running.until(road.tell(running, home))
    await running.until(road.arrive(running, found))
    if (fromWhere === 'configWifi') return move(found)
    if (bed && bed.places > 1) return replace('/selectleftright', { device: found, bed })
    return bind(found)
  }

  function leave() {
    if (attempt.value.shown.outcome) leaveSetUp()
    else toast(t('config_wifi_not_exit'))
  }

  useBackKey(leave)
  onLeave(() => attempt.value.end())
  start()
  return { shown: computed(() => attempt.value.shown), leave }
}
