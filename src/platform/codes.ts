/** Numbers that the phone, the device kit and our own services exchange. */

/** How an operation on a device ended; screens choose their message by it. */
export const kOperationStatus = {
  Succeed: 0,
  BluetoothDisable: 1,
  NetworDisable: 2,
  Disconnected: 3,
  Timeout: 4,
  BLEFailed: 5,
  NetworkFailed: 6,
  DeviceNotFound: 7,
  ParamError: 8,
  TcpDisconnected: 9,
  TCPDeviceNotOnline: 10,
} as const
export type OperationStatus = (typeof kOperationStatus)[keyof typeof kOperationStatus]

export const kNetworkStatus = { NotReachable: 0, ViaWWAN: 1, Wifi: 2, Unknown: 3 } as const
