import { computed, shallowRef } from 'vue'
import { Attempt } from '../devices/attempt'
import { updateDeviceWifi } from '../devices/bound/wifiName'
import { getDeviceConfig } from '../devices/kinds/registry'
import { bindOnlineDevice, wifiJoiner } from '../devices/onboarding/joinWifi'
import { isOwn } from '../devices/onboarding/newDevice'
import type { BedPlaces } from '../devices/onboarding/onboarding'
import type { HomeNetwork, WifiFailure } from '../devices/onboarding/wifiSetup'
import { t } from '../i18n'
import type { BoundDevice } from '../platform/server/deviceRecords'
import { useRoot } from '../store/root'
import { toast } from '../ui/components/toast'
import { onLeave } from '../ui/lifetime'
import { type Query, replace } from '../ui/navigation'
import { useBackKey } from '../ui/useBackKey'
import { leaveSetUp, tryAgain } from './setUpNavigation'
import { useDeviceAdded } from './useDeviceAdded'

export interface WifiSetupQuery extends Query {
  deviceType: string
  /** Unknown until the phone has reached it in its own network. */
  device?: BoundDevice
  bed?: BedPlaces
  home: HomeNetwork
  /** `configWifi`: the device is bound already, and gets another network. */
  fromWhere?: string
}

/** Connects a device to the home Wi-Fi, and binds a new one. The user can't leave the screen meanwhile. */
export function useWifiSetup(move: WifiSetupQuery) {
  const { deviceType, device, bed, home, fromWhere } = move
  const attempt = shallowRef(new Attempt())
  const onAdded = useDeviceAdded()
  const kind = Number(deviceType)
  const isMove = fromWhere === 'configWifi'
  // The phone may be in the network of another user's lamp. A change of the network is only for the user's own device.
  const wifi = wifiJoiner(kind, device, home, isMove ? isOwn : undefined)

  /** With this query, going back leads to the home page. */
  const chooseNext = () => replace('/selectdevice', { fromWhere: 'welcome' })

  function noteMove(moved: BoundDevice) {
    const { deviceName, wifiName } = moved
    updateDeviceWifi(moved)
    useRoot().UPDATE_DEVICE({ deviceName, deviceType: moved.deviceType, wifiName })
    attempt.value.succeed()
  }

  async function start() {
    const running = new Attempt()
    attempt.value = running
    const found = await wifi.join(running)
    if (isMove) return noteMove(found)
    if (bed && bed.places > 1) return replace('/selectleftright', { device: found, bed })
    const { twoSided } = getDeviceConfig(kind)
    const own = await bindOnlineDevice(
      running,
      twoSided ? { ...found, deviceSingleORDouble: 'single', leftRight: 0 } : found,
    )
    onAdded(own, running.isInTime, bed, getDeviceConfig(kind).moreByHand && chooseNext)
  }

  /** The device may have got a wrong password, unless it is online, or only the phone was away. */
  function retry() {
    if (wifi.isOnline || attempt.value.shown.reason === ('phoneAway' satisfies WifiFailure)) start()
    else tryAgain(move)
  }

  function leave() {
    if (attempt.value.shown.outcome) leaveSetUp()
    else toast(t('config_wifi_not_exit'))
  }

  useBackKey(leave)
  onLeave(() => attempt.value.end())
  start()
  return { shown: computed(() => attempt.value.shown), retry, leave }
}
