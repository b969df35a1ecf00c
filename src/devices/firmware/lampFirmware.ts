import type { LampFirmwareApi } from '../../platform/kit/lampsNearby'
import { isIOS } from '../../platform/launch'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { byPhone, type FirmwareLink } from './byPhone'
import { inPieces } from './inPieces'
import { pushed } from './pushed'
import { typedPieces } from './typedPieces'

/** Android phones push the file to the lamp. If that fails, and on iPhones, it is sent in pieces. */
export function lampFirmware(link: FirmwareLink, api: () => LampFirmwareApi, device: BoundDevice) {
  const pieces = inPieces(link, typedPieces(api, 'lamp'))
  return byPhone(link, device, isIOS ? pieces : pushed(api, device, pieces))
}
