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

/** Hears what can be read and is told of a device. Other pushes are dropped. */
export const heard =
  <Push extends object>(read: Reader<Push>, of: DeviceAddress, hear: (push: Push) => void) =>
  (given: unknown) => {
    const push = read(given)
    if (!push) return
    const { deviceId = of.deviceId, deviceType = of.deviceType } = push as Partial<DeviceAddress>
    if (deviceId === of.deviceId && deviceType === of.deviceType) hear(push)
  }

/** By the kind, where a push names it, the devices of one socket are told apart. */
export const kind = { deviceType: number }

const onlineStatus = record(
  {
    deviceId: id,
    /** 1 online. */
    onlineStatus: number,
  },
  kind,
)

const firmwareProgress = record(
  {
    deviceId: id,
    /** 0 under way, 1 finished, 2 failed. */
    updateStatus: number,
    progress: 0,
  },
  kind,
)
export type FirmwareProgress = Read<typeof firmwareProgress>

/** What every family reached through the device server has in common. */
export interface TcpApi {
  socketClient: SocketClient
  /** Kept here by the page. */
  deviceId: string
  TCP_Consts: { RET: { Succeed: number } }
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
