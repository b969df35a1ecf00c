import { id, number, type Read, type Reader, record } from '../read'
import type { FinalOperation, Operation, Readers } from './operation'
import type { SocketClient } from './sockets'

/** The device server takes both ids. For a monitor they are the same. */
export interface DeviceAddress {
  deviceId: string
  deviceType: number
  networkDeviceId?: string
}

/** Returns an id for removing the listener. */
export type Registration<Push> = (listener: (push: Push) => void) => number
export type Removal = (id: number) => void

/** The device that a push comes from. Any of the fields may be missing. */
export const sender = { deviceId: id, deviceType: number }

/** A socket may also get pushes of the user's other devices. A user has only one device of each kind. */
export const isFrom = (
  device: DeviceAddress,
  { deviceId = device.deviceId, deviceType = device.deviceType }: Partial<DeviceAddress>,
) => deviceId === device.deviceId && deviceType === device.deviceType

/** Calls `listener` with the readable pushes of one device. Other pushes are dropped. */
export const pushListener =
  <Push extends Partial<DeviceAddress>>(read: Reader<Push>, device: DeviceAddress, listener: (push: Push) => void) =>
  (given: unknown) => {
    const push = read(given)
    if (push && isFrom(device, push)) listener(push)
  }

/** 1 online. */
const onlineStatus = record({ onlineStatus: number }, sender)

const firmwareProgress = record(
  {
    /** 0: in progress, 1: finished, 2: failed. */
    updateStatus: number,
    progress: 0,
  },
  sender,
)
export type FirmwareProgress = Read<typeof firmwareProgress>

/** The operations of all devices that are reached over the device server. */
export interface TcpApi {
  socketClient: SocketClient
  /** The page puts it here. */
  deviceId: string
  getDeviceOnlineStatus: Operation<DeviceAddress, Read<typeof onlineStatus>>
  /** Subscribes this socket to the device's pushes. */
  attendDeviceNetwork: Operation<DeviceAddress>
  /** The device fetches the firmware by itself. `hardVersion` is the new version, 153 for "1.53". */
  updateFireware: FinalOperation<{
    networkDeviceId: string
    upgradeDeviceId: string
    upgradeDeviceType: number
    subVersion: number
    hardType: number
    hardVersion: number
  }>
  registerUpdateCallback: Registration<FirmwareProgress>
  unregisterUpdateCallback: Removal
  registerOnlineStatusCallback: Registration<Read<typeof onlineStatus>>
  unregisterOnlineStatusCallback: Removal
}

export const tcp: Readers<TcpApi> = {
  getDeviceOnlineStatus: onlineStatus,
  registerUpdateCallback: firmwareProgress,
  registerOnlineStatusCallback: onlineStatus,
}
