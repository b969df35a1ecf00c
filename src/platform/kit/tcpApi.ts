import type { Operation } from './kit'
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

export interface OnlineStatus {
  deviceId: string
  deviceType: number
  /** 1 online. */
  onlineStatus: number
}

export interface FirmwareProgress {
  deviceId: string
  deviceType: number
  /** 0 under way, 1 finished, 2 failed. */
  updateStatus: number
  progress: number
}

/** What every family reached through the device server has in common. */
export interface TcpApi {
  socketClient: SocketClient
  /** Kept here by the page. */
  deviceId: string
  TCP_Consts: { RET: { Succeed: number } }
  getDeviceOnlineStatus: Operation<DeviceAddress, { deviceId: string; onlineStatus: number }>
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
  registerOnlineStatusCallback: Registration<OnlineStatus>
  unregisterOnlineStatusCallback: Removal
}
