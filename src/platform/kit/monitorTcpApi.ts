import { listOf, number, type Read, record } from '../read'
import type { FinalOperation, Operation, Readers } from './operation'
import { type DeviceAddress, type Registration, type Removal, sender, type TcpApi, tcp } from './tcpApi'

/** `serialNumber` is the side of the bed: 0 left, 1 right. One-sided monitors have only 0. */
interface OneSide extends DeviceAddress {
  networkDeviceId: string
  serialNumber: number
}

/** One reading. 255: no value yet, 0: no value. */
const liveReading = record({
  /** The lowest three bits are the state. 5: out of bed. */
  status: number,
  heartRate: number,
  breathRate: number,
  /** °C */
  eTemp: 0,
  /** Percent. */
  eWet: 0,
})

const liveData = record({ serialNumber: 0, realDataList: listOf(liveReading) }, sender)
export type LiveData = Read<typeof liveData>

const recording = record(
  /** Start in seconds, or 0. */
  { timestamp: number },
  /** 1 collecting. */
  { collectStatus: number },
)

/** The start of a side's current recording in epoch seconds; 0 without one. */
export const recordingSince = ({ timestamp, collectStatus = 1 }: Read<typeof recording>) =>
  collectStatus === 1 ? timestamp : 0

/** The side may be missing. */
const uploadedNight = record({}, { ...sender, serialNumber: number })

/** `sleepAidFlag` 0: the sleeper is asleep, sleep aids may end. */
const statusFlag = record({ sleepAidFlag: number }, sender)

/** Monitors on Wi-Fi: `R600TcpApi`, `R645WTcpApi`, `K650TVSTcpApi`. */
export interface MonitorTcpApi extends TcpApi {
  startRealData: Operation<OneSide>
  stopRealData: Operation<OneSide>
  getDeviceCollectStatus: Operation<DeviceAddress & { serialNumber?: number }, Read<typeof recording>>
  /** Ends the night. The monitor uploads it, reports the end of the upload, and starts the next recording. */
  stopCollect: FinalOperation<OneSide & { userId: number; timestamp: number }>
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
