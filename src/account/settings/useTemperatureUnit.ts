import { computed, ref } from 'vue'
import { useRoot } from '../../devices/store/root'
import { t } from '../../i18n'
import { type Code, readCode } from '../../people/units'
import { api } from '../../platform/server/client'
import { toast } from '../../ui/components/toast'
import { onLeave } from '../../ui/lifetime'
import { useWayOut } from '../../ui/useWayOut'

/** The unit is saved when the page is left, and nobody waits for it. */
export function useTemperatureUnit() {
  const store = useRoot()
  const stored = computed(() => readCode(store.userExt.temperatureType))
  const chosen = ref<Code>()
  /** What an earlier visit has chosen may be saved only now. */
  const unit = computed({
    get: () => chosen.value ?? stored.value,
    set: (code) => {
      chosen.value = code
    },
  })

  let isLeft = false
  async function save() {
    if (isLeft || unit.value === stored.value) return
    isLeft = true
    const temperatureType = String(unit.value)
    const saved = await api.editPersonExt({ temperatureType })
    if (saved.ok) store.UPDATE_USER_EXT({ temperatureType })
    else toast(t('login_fail'))
  }

  const { leave } = useWayOut(() => void save())
  // The page also leads on to others.
  onLeave(save)
  return { unit, leave }
}
