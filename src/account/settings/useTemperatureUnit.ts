import { computed, ref } from 'vue'
import { t } from '../../i18n'
import { type Code, readCode } from '../../people/units'
import { api } from '../../platform/server/client'
import { useRoot } from '../../store/root'
import { toast } from '../../ui/components/toast'
import { onLeave } from '../../ui/lifetime'
import { useLeave } from '../../ui/useLeave'

/** The unit of temperatures. It is saved when the page is left, without waiting for the server. */
export function useTemperatureUnit() {
  const store = useRoot()
  const stored = computed(() => readCode(store.userExt.temperatureType))
  const chosen = ref<Code>()
  /**
   * The user's choice on this visit. Before that the stored unit, which may still change when an earlier request ends.
   */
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
    if (saved.ok) store.userExt.temperatureType = temperatureType
    else toast(t('login_fail'))
  }

  const { leave } = useLeave(() => void save())
  // The user can also leave through a link.
  onLeave(save)
  return { unit, leave }
}
