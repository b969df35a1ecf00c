/*
 * Joins two separate connections to one bed into a single set of controls. The device server feeds
 * the monitor, the firmware and the sensor states; the Bluetooth link carries the motors, and is
 * the one given out as `link`.
 */
import { bedNearby } from '../../../platform/kit/bedApi'
import { bedTcp } from '../../../platform/kit/bedTcpApi'
import { kit } from '../../../platform/kit/kit'
import type { MakeControls } from '../../capabilities/controls'
import { BluetoothLink } from '../../links/overBluetooth'
import { overDeviceServer } from '../../links/overDeviceServer'
import { hasSerialNumber } from '../../links/search'
import { wifiMonitor } from '../wifiMonitors/controls'
import { followSides } from './bedSides'
import { motorsOf } from './motors'

declare module '../../kinds/deviceConfig' {
  interface Families {
    motionBed: OverDeviceServer<'Fjr350TcpApi'>
  }
}

/** The motion bed uploads its nights over the device server, and is moved over Bluetooth. */
const controls: MakeControls = (device) => {
  const server = overDeviceServer(device, bedTcp)
  const { monitor, firmware } = wifiMonitor(device, server)
  const api = () => kit().fjr350BleApi
  // Answers true without sending anything to the bed.
  const logIn = () => Promise.resolve(true)
  const link = new BluetoothLink(device, {
    api,
    readers: bedNearby,
    infoCall: 'getDeviceInfo',
    matches: hasSerialNumber(device),
    logIn,
  })
  // `sideStates` stands after the spread, so it wins over one that `monitor` might bring along.
  return { link, monitor: { ...monitor, sideStates: followSides(server, device) }, firmware, bed: motorsOf(link) }
}

export default controls
