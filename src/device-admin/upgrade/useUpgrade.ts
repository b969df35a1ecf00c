import { computed, shallowRef } from 'vue'
import type { BoundDevice } from '../../devices/kinds/boundDevice'
import { t } from '../../i18n'
import { netWorkEnable } from '../../platform/connectivity'
import { toast } from '../../ui/components/toast'
import { onLeave, useLatest } from '../../ui/lifetime'
import { goBack } from '../../ui/navigation'
import { useBackKey } from '../../ui/useBackKey'
import { Upgrade, type UpgradeRoad } from './upgrade'

/** Brings the firmware that the server offers to a device, as often as the user tries. Nobody leaves meanwhile. */
export function useUpgrade(device: BoundDevice, version: string, { bring }: UpgradeRoad) {
  const upgrade = shallowRef(new Upgrade())
  const latest = useLatest()

  function begin(reachable: boolean) {
    if (!reachable) {
      toast(t('login_fail'))
      return upgrade.value.fail('the phone has no network')
    }
    upgrade.value = new Upgrade()
    bring(upgrade.value, device, version)
  }
  const start = () => latest(netWorkEnable(), begin)

  function leave() {
    if (upgrade.value.running) toast(t('upgrading_not_exit'))
    else goBack()
  }

  useBackKey(leave)
  onLeave(() => upgrade.value.end())
  start()
  return { shown: computed(() => upgrade.value.shown), start, leave }
}
