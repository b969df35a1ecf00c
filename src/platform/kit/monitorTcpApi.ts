import { listOf, number, type Read, record } from '../read'
import type { Operation, Readers } from './operation'
import { type DeviceAddress, type Registration, type Removal, type TcpApi, tcp, whose } from './tcpApi'

/** A side of the bed: 0 left, 1 right. One-sided monitors have only 0. */
interface OneSide extends DeviceAddress {
  networkDeviceId: string
  serialNumber: number
}

/** One reading. 255 means that there is no value yet, 0 that there is none. */
const liveReading = record({
  /** The low three bits tell the state; 5 is out of bed. */
  status: number,
  heartRate: number,
  breathRate: number,
  /** °C */
  eTemp: 0,
  /** Percent. */
  eWet: 0,
})

const liveData = record({ serialNumber: 0, realDataList: listOf(liveReading) }, whose)
export type LiveData = Read<typeof liveData>

const recording = record(
  /** Start in seconds, or 0. */
  { timestamp: number },
  /** 1 collecting. */
  { collectStatus: number },
)

/** Since when a side is being recorded, in seconds; 0 when it isn't. */
export const recordingSince = ({ timestamp, collectStatus = 1 }: Read<typeof recording>) =>
  collectStatus === 1 ? timestamp : 0

/** Which side's night it is may be left open. */
const uploadedNight = record({}, { ...whose, serialNumber: number })

/** `sleepAidFlag` 0: the sleeper is asleep, sleep aids may end. */
const statusFlag = record({ sleepAidFlag: number }, whose)

/** Monitors on Wi-Fi: `R600TcpApi`, `R645WTcpApi`, `K650TVSTcpApi`. */
export interface MonitorTcpApi extends TcpApi {
  startRealData: Operation<OneSide>
  stopRealData: Operation<OneSide>
  getDeviceCollectStatus: Operation<DeviceAddress & { serialNumber?: number }, Read<typeof recording>>
  /** Ends the night. The monitor uploads it by itself, tells when that is over, and collects anew. */
  stopCollect: Operation<OneSide & { userId: number; timestamp: number }>
  registerRealDataCallback: Registration<LiveData>
  unregisterRealDataCallback: Removal
  registerHistoryUploadOverCallback: Registration<Read<typeof uploadedNight>>
  unregisterHistoryUploadOverCallback: Removal
  registerDeviceStatusFlagCallback: Registration<Read<typeof statusFlag>>
  unRegisterDeviceStatusFlagCallback: Removal
}

export const monitorTcp: Readers<MonitorTcpApi> = {
  ...tcp,
  getDeviceCollectStatus: recording,
  registerRealDataCallback: liveData,
  registerHistoryUploadOverCallback: uploadedNight,
  registerDeviceStatusFlagCallback: statusFlag,
}
