import { bluetooth } from '../../../platform/kit/bluetoothApi'
import { kit } from '../../../platform/kit/kit'
import type { AromaLightApi } from '../../../platform/kit/lampsNearby'
import { lampFirmware } from '../../firmware/lampFirmware'
import { BluetoothLink } from '../../links/overBluetooth'
import { hasSerialNumber } from '../../links/search'
import type { MakeControls } from '../controls'
import { tellUser } from '../lampNearby'

/** The aroma light. */
const controls: MakeControls = (device) => {
  const lamp = () => kit().rv22605Api
  const link = new BluetoothLink<AromaLightApi>(device, {
    api: lamp,
    readers: bluetooth,
    isIt: hasSerialNumber(device),
    logIn: tellUser,
  })
  return {
    link,
    firmware: lampFirmware(link, lamp, device),
    reset: async () => (await link.askNow('retSystemInfo', {})).ok,
  }
}

export default controls
