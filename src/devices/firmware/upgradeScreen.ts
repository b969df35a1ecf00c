import { controlsOf } from '../capabilities/controlsOf'
import type { BoundDevice } from '../kinds/boundDevice'
import { getDeviceConfig } from '../kinds/registry'

/** Devices on Wi-Fi fetch a firmware by themselves. To the others the phone brings it. */
export const needsPhone = ({ deviceType }: BoundDevice) => !getDeviceConfig(deviceType).tcpApi

/** The path of the screen that brings a device its new firmware; none where the app has no way to do that. */
export const upgradeScreenOf = (device: BoundDevice) =>
  controlsOf(device)?.firmware && (needsPhone(device) ? '/bledeviceupgrade' : '/tcpupgrade')
