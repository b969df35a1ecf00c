import { reactive, ref } from 'vue'
import { commonCallWhenLogin } from '../../devices/bound/loadDevices'
import { useRoot } from '../../devices/store/root'

/**
 * What got lost at the log-in is asked for again by the tabs that show devices, each time that they open. When it comes
 * they begin anew, so nothing here has to follow it.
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
