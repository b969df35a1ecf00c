import type { LampNearbyApi } from '../../platform/kit/lampsNearby'
import { isIOS } from '../../platform/launch'
import type { BoundDevice } from '../kinds/boundDevice'
import type { BluetoothWay } from '../links/overBluetooth'
import { byPhone } from './byPhone'
import { inPieces } from './inPieces'
import { pushed } from './pushed'
import { typedPieces } from './typedPieces'

/** Android phones push the file to a lamp nearby. Others send it in pieces, and so do they where the push fails. */
export function lampFirmware(link: BluetoothWay<LampNearbyApi>, api: () => LampNearbyApi, device: BoundDevice) {
  const pieces = inPieces(link, typedPieces(link, 'lamp'))
  return byPhone(link, device, isIOS ? pieces : pushed(api, device, pieces))
}
