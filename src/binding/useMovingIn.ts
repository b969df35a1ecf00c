import { computed, shallowRef } from 'vue'
import { Attempt } from '../devices/attempt'
import { updateDeviceWifi } from '../devices/bound/wifiName'
import type { BoundDevice } from '../devices/kinds/boundDevice'
import { getDeviceConfig } from '../devices/kinds/registry'
import { bindOnlineDevice, joinWifi } from '../devices/onboarding/joinWifi'
import { isOwn } from '../devices/onboarding/newDevice'
import type { BedPlaces } from '../devices/onboarding/onboarding'
import type { HomeNetwork } from '../devices/onboarding/wifiSetup'
import { useRoot } from '../devices/store/root'
import { saveDeviceList } from '../devices/store/savedDevices'
import { t } from '../i18n'
import { toast } from '../ui/components/toast'
import { onLeave } from '../ui/lifetime'
import { type Query, replace } from '../ui/navigation'
import { useBackKey } from '../ui/useBackKey'
import { useArrival } from './useArrival'
import { leaveSetUp } from './wayOut'

export interface MovingIn extends Query {
  deviceType: string
  /** Unknown until it is met in its own network. */
  device?: BoundDevice
  bed?: BedPlaces
  home: HomeNetwork
  /** `configWifi`: the device is the user's already, and moves. */
  fromWhere?: string
}

/** Brings a device into the home's Wi-Fi, and a new one to its user. Nobody leaves meanwhile. */
export function useMovingIn({ deviceType, device, bed, home, fromWhere }: MovingIn) {
  const attempt = shallowRef(new Attempt())
  const arrive = useArrival()
  const kind = Number(deviceType)
  const isMove = fromWhere === 'configWifi'
  /** In the network of somebody else's lamp may be a user who means their own. */
  const isMeant = isMove ? isOwn : undefined

  /** Back from there leads home. */
  const chooseNext = () => replace('/selectdevice', { fromWhere: 'welcome' })

  function noteMove(moved: BoundDevice) {
    const { deviceName, wifiName } = moved
    updateDeviceWifi(moved)
    useRoot().UPDATE_DEVICE({ deviceName, deviceType: moved.deviceType, wifiName })
    saveDeviceList()
    attempt.value.succeed()
  }

  async function start() {
    const running = new Attempt()
    attempt.value = running
    const found = await joinWifi(running, kind, device, home, isMeant)
    if (isMove) return noteMove(found)
    if (bed && bed.places > 1) return replace('/selectleftright', { device: found, bed })
    const { twoSided } = getDeviceConfig(kind)
    const own = await bindOnlineDevice(
      running,
      twoSided ? { ...found, deviceSingleORDouble: 'single', leftRight: 0 } : found,
    )
    arrive(own, bed, getDeviceConfig(kind).moreByHand && chooseNext)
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
