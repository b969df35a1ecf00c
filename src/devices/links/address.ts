import type { BoundDevice } from '../../platform/server/deviceRecords'

/** The ids of a device at the device server. For a device on Wi-Fi both are the same. */
export const addressOf = ({ deviceId, deviceType }: BoundDevice) => ({
  networkDeviceId: deviceId,
  deviceId,
  deviceType,
})

/** One side of the bed: 0 left, 1 right. */
export const sideOf = (monitor: BoundDevice, side: number) => ({ ...addressOf(monitor), serialNumber: side })
