import { ref } from 'vue'
import { useRoot } from '../../devices/store/root'
import { t } from '../../i18n'
import { readCode } from '../../people/units'
import { api } from '../../platform/server/client'
import { toast } from '../../ui/components/toast'
import { useWayOut } from '../../ui/useWayOut'

/** The unit is saved when the page is left, and nobody waits for it. */
export function useTemperatureUnit() {
  const store = useRoot()
  const before = readCode(store.userExt.temperatureType)
  const unit = ref(before)

  async function save() {
    const temperatureType = String(unit.value)
    const saved = await api.editPersonExt({ temperatureType })
    if (saved.ok) store.UPDATE_USER_EXT({ temperatureType })
    else toast(t('login_fail'))
  }

  const { leave } = useWayOut(() => {
    if (unit.value !== before) save()
    return undefined
  })
  return { unit, leave }
}
