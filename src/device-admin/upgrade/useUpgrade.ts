import { computed, shallowRef, watch } from 'vue'
import { Attempt } from '../../devices/attempt'
import type { FirmwareUpdate } from '../../devices/capabilities/firmware'
import { useRoot } from '../../devices/store/root'
import { t } from '../../i18n'
import { netWorkEnable } from '../../platform/connectivity'
import type { FirmwareUpgradeInfo } from '../../platform/server/deviceRecords'
import { askForBluetooth } from '../../ui/alerts/phoneQuestions'
import { toast } from '../../ui/components/toast'
import { onLeave, useLatest } from '../../ui/lifetime'
import { useBackKey } from '../../ui/useBackKey'

/**
 * Installs a firmware, with retries by the user. The screen can't be left until the update ends or continues in the
 * background.
 */
export function useUpgrade(
  firmware: FirmwareUpgradeInfo,
  install: FirmwareUpdate,
  needsBluetooth: boolean,
  goOn: () => unknown,
) {
  const store = useRoot()
  const attempt = shallowRef(new Attempt())
  const latest = useLatest()
  let isWaiting = false

  function begin(reachable: boolean) {
    attempt.value = new Attempt()
    isWaiting = reachable && needsBluetooth && !store.bleEnable
    if (!reachable) toast(t('login_fail'))
    else if (isWaiting) askForBluetooth()
    else return install(attempt.value, firmware)
    attempt.value.fail(reachable ? 'Bluetooth is off' : 'the phone has no network')
  }
  const start = () => latest(netWorkEnable(), begin)

  /** Starts the waiting update when Bluetooth is switched on. */
  watch(
    () => store.bleEnable,
    (on) => on && isWaiting && start(),
  )

  function leave() {
    const { outcome, inBackground } = attempt.value.shown
    if (outcome || inBackground) goOn()
    else toast(t('upgrading_not_exit'))
  }

  useBackKey(leave)
  onLeave(() => attempt.value.shown.inBackground || attempt.value.end())
  start()
  return { shown: computed(() => attempt.value.shown), start, leave }
}
