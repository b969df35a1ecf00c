import { useRoot } from '../../devices/store/root'
import { goBack, hasLostRecords, useQuery } from '../../ui/navigation'

/** The page's bed for two users, with the user's own side and the other one. */
export function useBed() {
  const { deviceType = '' } = useQuery<{ deviceType: string }>()
  const bed = useRoot().getDevice(deviceType)
  // After a reload the values that weren't in the address are lost, and the page would show wrong data.
  if (!bed || hasLostRecords()) goBack()
  const { deviceId = '', leftRight: own = 0 } = bed ?? {}
  const sideOf = (leftRight: number) => ({ deviceId, deviceType: Number(deviceType), leftRight })
  return { bed, own: sideOf(own), other: sideOf(1 - own) }
}
