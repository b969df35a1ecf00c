import { bedNearby } from '../../../platform/kit/bedApi'
import { bedTcp } from '../../../platform/kit/bedTcpApi'
import { kit } from '../../../platform/kit/kit'
import type { MakeControls } from '../../capabilities/controls'
import { BluetoothLink } from '../../links/overBluetooth'
import { hasSerialNumber } from '../../links/search'
import { wifiMonitor } from '../wifiMonitors/controls'
import { followSides } from './bedSides'
import { motorsOf } from './motors'

/** The motion bed uploads its nights over the device server, and is moved over Bluetooth. */
const controls: MakeControls = (device) => {
  const { link: server, monitor, firmware } = wifiMonitor(device, bedTcp)
  const api = () => kit().fjr350BleApi
  const logIn = () => Promise.resolve(true)
  const link = new BluetoothLink(device, {
    api,
    readers: bedNearby,
    infoCall: 'getDeviceInfo',
    matches: hasSerialNumber(device),
    logIn,
  })
  return { link, monitor: { ...monitor, sideStates: followSides(server, device) }, firmware, bed: motorsOf(link) }
}

export default controls
