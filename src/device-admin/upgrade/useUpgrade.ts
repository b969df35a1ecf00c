import { computed, shallowRef, watch } from 'vue'
import { Attempt } from '../../devices/attempt'
import type { FirmwareUpdate } from '../../devices/capabilities/firmware'
import { needsPhone } from '../../devices/firmware/upgradeScreen'
import { t } from '../../i18n'
import { hasNetwork } from '../../platform/kit/phoneWifi'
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
  /** The tap whose update waits for Bluetooth. */
  let waiting: Moment | undefined

  async function begin(isInTime: Moment) {
    waiting = undefined
    if (!hasNetwork()) {
      toast(t('login_fail'))
      return attempt.value.fail('the phone has no network')
    }
    if (needsPhone(device) && !store.bleEnable) {
      waiting = isInTime
      askForBluetooth()
      return attempt.value.fail('Bluetooth is off')
    }
    // The user has agreed to the first try. At a later one the device may be recording a night.
    const moment = attempt.value.shown.outcome ? await latest(mayBegin(device, { isInTime })) : isInTime
    if (!moment) return
    attempt.value = new Attempt(moment)
    update(attempt.value, firmware)
  }

  watch(
    () => store.bleEnable,
    (on) => on && waiting && begin(waiting),
  )

  function leave() {
    const { outcome, inBackground } = attempt.value.shown
    if (outcome || inBackground) goOn()
    else toast(t('upgrading_not_exit'))
  }

  useBackKey(leave)
  onLeave(() => attempt.value.shown.inBackground || attempt.value.end())
  begin(tapped)
  const retry = () => begin(beginMoment(LONG_WAY))
  return { shown: computed(() => attempt.value.shown), retry, leave }
}
