import type { DeviceKindCode } from '../devices/kinds/codes'
import { getDeviceConfig } from '../devices/kinds/registry'
import { useRoot } from '../store/root'

/** An account can have one device of each kind. Some products in the server's list have several kinds. */
export function ownsProduct(kind: DeviceKindCode): boolean {
  const { hasDevice } = useRoot()
  const { sameProduct = [], lookalikes } = getDeviceConfig(kind)
  if (![kind, ...sameProduct].some(hasDevice)) return false
  // The search for this kind also finds those that look like it, so the user can still add one of them.
  return !lookalikes || lookalikes.some(hasDevice)
}
