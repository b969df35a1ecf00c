import { computed, shallowRef } from 'vue'
import { Attempt } from '../../devices/attempt'
import type { FirmwareRoad } from '../../devices/firmware/firmwareRoad'
import { t } from '../../i18n'
import { netWorkEnable } from '../../platform/connectivity'
import { toast } from '../../ui/components/toast'
import { onLeave, useLatest } from '../../ui/lifetime'
import { goBack } from '../../ui/navigation'
import { useBackKey } from '../../ui/useBackKey'

/** Brings the firmware that the server offers to a device, as often as the user tries. Nobody leaves meanwhile. */
export function useUpgrade(version: string, bring: FirmwareRoad) {
  const attempt = shallowRef(new Attempt())
  const latest = useLatest()

  function begin(reachable: boolean) {
    if (!reachable) {
      toast(t('login_fail'))
      return attempt.value.fail('the phone has no network')
    }
    attempt.value = new Attempt()
    bring(attempt.value, version)
  }
  const start = () => latest(netWorkEnable(), begin)

  function leave() {
    if (!attempt.value.shown.outcome) toast(t('upgrading_not_exit'))
    else goBack()
  }

  useBackKey(leave)
  onLeave(() => attempt.value.end())
  start()
  return { shown: computed(() => attempt.value.shown), start, leave }
}
