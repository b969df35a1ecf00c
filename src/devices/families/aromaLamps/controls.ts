import { bluetooth } from '../../../platform/kit/bluetoothApi'
import { kit } from '../../../platform/kit/kit'
import type { AromaLightApi } from '../../../platform/kit/lampsNearby'
import { isIOS } from '../../../platform/launch'
import { byPhone } from '../../firmware/byPhone'
import { lampFirmware } from '../../firmware/lampFirmware'
import { onRequest } from '../../firmware/onRequest'
import type { BoundDevice } from '../../kinds/boundDevice'
import { DEVICE_TYPE_VEY_RVB_7 } from '../../kinds/codes'
import { BluetoothLink } from '../../links/overBluetooth'
import { hasSerialNumber } from '../../links/search'
import type { MakeControls } from '../controls'
import { tellUser } from '../lampNearby'

const isClock = ({ deviceType }: BoundDevice) => deviceType === DEVICE_TYPE_VEY_RVB_7

/** The aroma light, and the aroma lamp with a clock. */
const controls: MakeControls = (device) => {
  const lamp = () => kit()[isClock(device) ? 'rv22607BleApi' : 'rv22605Api']
  const link = new BluetoothLink<AromaLightApi>(device, {
    api: lamp,
    readers: bluetooth,
    isIt: hasSerialNumber(device),
    logIn: tellUser,
  })
  const asks = onRequest(() => kit().rv22607BleApi, device)
  return {
    link,
    firmware: isIOS && isClock(device) ? byPhone(link, device, asks) : lampFirmware(link, lamp, device),
    reset: async () => (await link.askNow('retSystemInfo', {})).ok,
  }
}

export default controls
