import { reactive, ref, watch } from 'vue'
import { commonCallWhenLogin } from '../../devices/bound/loadDevices'
import { useRoot } from '../../store/root'

/**
 * Loads the devices again when that has failed at the log-in: each time a tab with devices opens, and when the network
 * changes. After a success the tabs start again, so nothing has to be updated here.
 */
export function useLostDevices() {
  const store = useRoot()
  const { known } = store
  const asking = ref(false)

  async function ask() {
    asking.value = true
    await commonCallWhenLogin()
    asking.value = false
  }

  if (!known.devices || !known.names) watch(() => store.networkState, ask, { immediate: true })
  return reactive({ areLost: !known.devices, asking, ask })
}
export type LostDevices = ReturnType<typeof useLostDevices>
