import type { BoundDevice } from '../../platform/server/deviceRecords'
import { controlsOf } from '../capabilities/controlsOf'
import { isOverDeviceServer } from '../kinds/registry'

/** Devices on Wi-Fi download their firmware themselves. The others get it from the phone. */
export const needsPhone = ({ deviceType }: BoundDevice) => !isOverDeviceServer(deviceType)

/** The path of the screen that upgrades a device; `undefined` if the app can't do that. */
export const upgradeScreenOf = (device: BoundDevice) =>
  controlsOf(device)?.firmware && (needsPhone(device) ? '/bledeviceupgrade' : '/tcpupgrade')
