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

/** What every family reached through the device server has in common. */
export interface TcpApi {
  socketClient: SocketClient
  /** Kept here by the page. */
  deviceId: string
  TCP_Consts: { RET: { Succeed: number } }
  getDeviceOnlineStatus: Operation<DeviceAddress, { deviceId: string; onlineStatus: number }>
  /** From now on this socket hears the device's pushes. */
  attendDeviceNetwork: Operation<DeviceAddress>
  registerOnlineStatusCallback: Registration<OnlineStatus>
  unregisterOnlineStatusCallback: Removal
}
