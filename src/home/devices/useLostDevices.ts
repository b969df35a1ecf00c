import { reactive } from 'vue'
import { commonCallWhenLogin } from '../../devices/bound/loadDevices'
import { useRoot } from '../../store/root'
import { useLoading } from '../../ui/useLoading'

/**
 * Loads the devices again when that has failed at the log-in: each time a tab with devices opens, and until it
 * succeeds. After a success the tabs start again, so nothing has to be updated here.
 */
export function useLostDevices() {
  const store = useRoot()
  const isAllKnown = () => store.known.devices && store.known.names

  const { failed, load } = useLoading(async () => {
    if (!isAllKnown()) await commonCallWhenLogin()
    return isAllKnown()
  })
  return reactive({ mayExist: !store.known.devices, failed, load })
}
export type LostDevices = ReturnType<typeof useLostDevices>
