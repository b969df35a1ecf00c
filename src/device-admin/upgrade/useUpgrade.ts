import { computed, shallowRef, watch } from 'vue'
import { Attempt } from '../../devices/attempt'
import type { FirmwareUpdate } from '../../devices/capabilities/firmware'
import { needsPhone } from '../../devices/firmware/upgradeScreen'
import { t } from '../../i18n'
import { netWorkEnable } from '../../platform/connectivity'
import type { BoundDevice, FirmwareUpgradeInfo } from '../../platform/server/deviceRecords'
import { beginMoment, LONG_WAY, type Moment } from '../../platform/time/moment'
import { useRoot } from '../../store/root'
import { askForBluetooth } from '../../ui/alerts/phoneQuestions'
import { useSleepGuard } from '../../ui/alerts/useUpdate'
import { toast } from '../../ui/components/toast'
import { onLeave, useLatest } from '../../ui/lifetime'
import { useBackKey } from '../../ui/useBackKey'

/**
 * Installs a firmware, with retries by the user. `tapped`: the moment in which the user has asked for it. The screen
 * can't be left until the update ends or continues in the background.
 */
export function useUpgrade(
  device: BoundDevice,
  firmware: FirmwareUpgradeInfo,
  update: FirmwareUpdate,
  tapped: Moment,
  goOn: () => unknown,
) {
  const store = useRoot()
  const attempt = shallowRef(new Attempt())
  const latest = useLatest()
  const mayBegin = useSleepGuard()
  let isWaiting = false

  /** The user has agreed to the first try. At a later one the device may be recording a night. */
  async function install(isInTime: Moment, byItself: boolean) {
    const isWanted = attempt.value.shown.outcome ? await mayBegin(device, { isInTime, byItself }) : isInTime
    if (!isWanted) return
    attempt.value = new Attempt(isWanted)
    update(attempt.value, firmware)
  }

  function begin(reachable: boolean, isInTime: Moment, byItself: boolean) {
    isWaiting = reachable && needsPhone(device) && !store.bleEnable
    if (!reachable) toast(t('login_fail'))
    else if (isWaiting) askForBluetooth()
    else return install(isInTime, byItself)
    attempt.value.fail(reachable ? 'Bluetooth is off' : 'the phone has no network')
  }
  const look = (isInTime: Moment, byItself = false) =>
    latest(netWorkEnable()).then((reachable) => begin(reachable, isInTime, byItself))

  /** Starts the waiting update when Bluetooth is switched on. */
  watch(
    () => store.bleEnable,
    (on) => on && isWaiting && look(beginMoment(LONG_WAY), true),
  )

  function leave() {
    const { outcome, inBackground } = attempt.value.shown
    if (outcome || inBackground) goOn()
    else toast(t('upgrading_not_exit'))
  }

  useBackKey(leave)
  onLeave(() => attempt.value.shown.inBackground || attempt.value.end())
  look(tapped)
  const retry = () => look(beginMoment(LONG_WAY))
  return { shown: computed(() => attempt.value.shown), retry, leave }
}
