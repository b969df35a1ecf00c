import { useRoot } from '../../store/root'
import { cameByTap, goBack, replace, useQuery } from '../../ui/navigation'

/** The page's bed for two users. */
export function useBed() {
  const { deviceType = '' } = useQuery<{ deviceType: string }>()
  const bed = useRoot().getDevice(deviceType)
  if (!bed) goBack()
  return bed
}

/**
 * For the pages behind "Sharing Setting": they show what that page has asked the server. An address could say anything,
 * so it leads to that page.
 */
export function useAskedBed() {
  const bed = useBed()
  if (!bed || cameByTap()) return bed
  replace('/sharemanager', { deviceType: bed.deviceType })
}
