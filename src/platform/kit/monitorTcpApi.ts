import type { Operation } from './kit'
import type { DeviceAddress, Registration, Removal, TcpApi } from './tcpApi'

/** A side of the bed: 0 left, 1 right. One-sided monitors have only 0. */
interface OneSide extends DeviceAddress {
  networkDeviceId: string
  serialNumber: number
}

/** One reading. 255 means that there is no value yet, 0 that there is none. */
export interface LiveReading {
  /** The low three bits tell the state; 5 is out of bed. */
  status: number
  heartRate: number
  breathRate: number
  /** °C */
  eTemp: number
  /** Percent. */
  eWet: number
}

export interface LiveData {
  deviceType: number
  serialNumber: number
  realDataList: LiveReading[]
}

export interface CollectStatus {
  /** 1 collecting. */
  collectStatus: number
  /** Start in seconds, or 0. */
  timestamp: number
  /** The side. */
  num: number
}

/** Monitors on Wi-Fi: `R600TcpApi`, `R645WTcpApi`, `K650TVSTcpApi`. */
export interface MonitorTcpApi extends TcpApi {
  startRealData: Operation<OneSide>
  stopRealData: Operation<OneSide>
  getDeviceCollectStatus: Operation<DeviceAddress & { serialNumber?: number }, CollectStatus>
  /** Ends the night. The monitor uploads it by itself, tells when that is over, and collects anew. */
  stopCollect: Operation<OneSide & { userId: number; timestamp: number }>
  registerRealDataCallback: Registration<LiveData>
  unregisterRealDataCallback: Removal
  registerHistoryUploadOverCallback: Registration<{ deviceId: string; deviceType: number; serialNumber: number }>
  unregisterHistoryUploadOverCallback: Removal
  /** `sleepAidFlag` 0: the sleeper is asleep, sleep aids may end. */
  registerDeviceStatusFlagCallback: Registration<{ sleepAidFlag: number }>
  unRegisterDeviceStatusFlagCallback: Removal
}
