import { id, number, type Read, type Reader, record } from '../read'
import type { Operation, Readers } from './operation'
import type { SocketClient } from './sockets'

/** The device server takes both ids; a monitor is its own network device. */
export interface DeviceAddress {
  deviceId: string
  deviceType: number
  networkDeviceId?: string
}

/** Answers an id for the removal. */
export type Registration<Push> = (hear: (push: Push) => void) => number
export type Removal = (id: number) => void

/** A push says whose it is by the device's number, by its kind, or not at all. */
export const whose = { deviceId: id, deviceType: number }

/** A socket may also hear of the user's other devices. Nobody has two of a kind. */
export const isOf = (
  device: DeviceAddress,
  { deviceId = device.deviceId, deviceType = device.deviceType }: Partial<DeviceAddress>,
) => deviceId === device.deviceId && deviceType === device.deviceType

/** Hears what can be read and is told of a device. Other pushes are dropped. */
export const heard =
  <Push extends Partial<DeviceAddress>>(read: Reader<Push>, of: DeviceAddress, hear: (push: Push) => void) =>
  (given: unknown) => {
    const push = read(given)
    if (push && isOf(of, push)) hear(push)
  }

/** 1 online. */
const onlineStatus = record({ onlineStatus: number }, whose)

const firmwareProgress = record(
  {
    /** 0 under way, 1 finished, 2 failed. */
    updateStatus: number,
    progress: 0,
  },
  whose,
)
export type FirmwareProgress = Read<typeof firmwareProgress>

/** What every family reached through the device server has in common. */
export interface TcpApi {
  socketClient: SocketClient
  /** Kept here by the page. */
  deviceId: string
  getDeviceOnlineStatus: Operation<DeviceAddress, Read<typeof onlineStatus>>
  /** From now on this socket hears the device's pushes. */
  attendDeviceNetwork: Operation<DeviceAddress>
  /** The device fetches the firmware by itself. `hardVersion` is the new version, 153 for "1.53". */
  updateFireware: Operation<{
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
