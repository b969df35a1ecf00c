import type { BoundDevice } from '../kinds/boundDevice'

/** How the device server names a device. One on Wi-Fi is its own network device. */
export const addressOf = ({ deviceId, deviceType }: BoundDevice) => ({
  networkDeviceId: deviceId,
  deviceId,
  deviceType,
})

/** One side of the bed: 0 left, 1 right. */
export const sideOf = (monitor: BoundDevice, serialNumber: number) => ({ ...addressOf(monitor), serialNumber })
