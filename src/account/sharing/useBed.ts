import { useRoot } from '../../devices/store/root'
import { goBackByPhone, hasLostRecords, useQuery } from '../../ui/navigation'

/** The bed for two that a page is about, and its sides: the user's own and the one to give away. */
export function useBed() {
  const { deviceType = '' } = useQuery<{ deviceType: string }>()
  const bed = useRoot().getDevice(deviceType)
  // Without what travelled beside the address the page would say what isn't so.
  if (!bed || hasLostRecords()) goBackByPhone()
  const { deviceId = '', leftRight: own = 0 } = bed ?? {}
  const sideOf = (leftRight: number) => ({ deviceId, deviceType: Number(deviceType), leftRight })
  return { bed, own: sideOf(own), other: sideOf(1 - own) }
}
