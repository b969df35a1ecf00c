import { reactive, ref } from 'vue'
import { commonCallWhenLogin } from '../../devices/bound/loadDevices'
import { useRoot } from '../../devices/store/root'

/**
 * Loads the devices again when that has failed at the log-in. It runs each time a tab with devices opens. After a
 * success the tabs start again, so nothing has to be updated here.
 */
export function useLostDevices() {
  const { known } = useRoot()
  const asking = ref(false)

  async function ask() {
    asking.value = true
    await commonCallWhenLogin()
    asking.value = false
  }

  if (!known.devices || !known.names) ask()
  return reactive({ areLost: !known.devices, asking, ask })
}
export type LostDevices = ReturnType<typeof useLostDevices>
