import type { DeviceKindCode } from '../devices/kinds/codes'
import * as codes from '../devices/kinds/codes'
import { useRoot } from '../store/root'

/** An account can have one device of each kind. Some products in the server's list have several kinds. */
export function ownsProduct(kind: DeviceKindCode): boolean {
  const { hasDevice } = useRoot()
  if (kind === codes.DEVICE_TYPE_QL461 || kind === codes.DEVICE_TYPE_QL461E) {
    return hasDevice(codes.DEVICE_TYPE_QL461) || hasDevice(codes.DEVICE_TYPE_QL461E)
  }
  // A search for the W540A also finds these two pillows, so the user can still add one of them.
  if (kind === codes.DEVICE_TYPE_W540A) {
    return hasDevice(kind) && (hasDevice(codes.DEVICE_TYPE_W318T) || hasDevice(codes.DEVICE_TYPE_W319T))
  }
  return hasDevice(kind)
}
