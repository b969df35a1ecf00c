import { toBase64 } from '../../platform/base64'
import { api } from '../../platform/server/client'
import type { BoundDevice } from '../../platform/server/deviceRecords'

/** Tells the server which Wi-Fi a device is in. */
export const updateDeviceWifi = ({ deviceId, deviceType, wifiName }: BoundDevice) =>
  api.updateDeviceWifi({ deviceId, deviceType, ...(wifiName && { wifiName, newWifiName: toBase64(wifiName) }) })
