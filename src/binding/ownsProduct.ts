import type { DeviceKindCode } from '../devices/kinds/codes'
import * as codes from '../devices/kinds/codes'
import { useRoot } from '../devices/store/root'

/** An account holds one device of a kind, but some products of the server's list come as several kinds. */
export function ownsProduct(kind: DeviceKindCode): boolean {
  const { hasDevice } = useRoot()
  if (kind === codes.DEVICE_TYPE_QL461 || kind === codes.DEVICE_TYPE_QL461E) {
    return hasDevice(codes.DEVICE_TYPE_QL461) || hasDevice(codes.DEVICE_TYPE_QL461E)
  }
  if (kind === codes.DEVICE_TYPE_W540A) {
    return hasDevice(kind) && (hasDevice(codes.DEVICE_TYPE_W318T) || hasDevice(codes.DEVICE_TYPE_W319T))
  }
  return hasDevice(kind)
}
