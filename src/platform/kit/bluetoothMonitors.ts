import { listOf, number, type Read, record } from '../read'
import { type BluetoothApi, type DeviceInfoApi, info, type LoginApi } from './bluetoothApi'
import {
  type FirmwareApi,
  type MessageSize,
  type PillowFirmwareApi,
  pillowFirmware,
  type WholeFileApi,
} from './firmware'
import type { FinalOperation, Operation, Readers } from './operation'
import type { Transfer } from './storedNights'

/** Some monitors send no status. */
export const battery = record({
  /** 0 normal, 1 charging, 2 full. */
  status: 0,
  /** Percent. */
  battery: number,
})
export type Battery = Read<typeof battery>

/** One reading about once a second. */
const liveReadings = listOf(
  record(
    {
      status: number,
      heartRate: number,
      breathRate: number,
      /** 1: the sleeper has fallen asleep. */
      sleepFlag: 0,
    },
    /** Hundredths of °C, and percent. */
    { temp: number, humidity: number },
  ),
)
export type MonitorReading = Read<typeof liveReadings>[number]

export const readingListener = (listener: (reading: MonitorReading) => void) => (given: unknown) => {
  const [reading] = liveReadings(given) ?? []
  if (reading) listener(reading)
}
type ReadingListener = ReturnType<typeof readingListener>

const changes = listOf(record({ status: number, value: 0 }))

/** Returns true to tell the kit that the push has been handled. */
export const changeListener = (listener: (reported: Read<typeof changes>) => void) => (given: unknown) => {
  listener(changes(given) ?? [])
  return true as const
}
type ChangeListener = ReturnType<typeof changeListener>

/**
 * The start of the current recording in epoch seconds; 0 without one. Some monitors also send `status` 1 during one.
 */
const collection = record({ timestamp: 0 }, { status: number })
const summaries = record({ summaryList: listOf(record({ startTime: 0 })) })

/** Pillows and the pad under the sheet. */
export interface PillowApi extends BluetoothApi, DeviceInfoApi<'getDeviceInfo'>, LoginApi, PillowFirmwareApi {
  getBattery: Operation<object, Battery>
  /** `operationType` 0 live data on, 1 off, 240 wait for the button. */
  postNotify: Operation<{ operationType: number; value: number }>
  /** `status` 1 start, 0 stop. */
  setCollectStatus: FinalOperation<{ timestamp: number; status: number }>
  getCollectStatus: Operation<object, Read<typeof collection>>
  registRealtimeDataCallback(listener: ReadingListener): void
  unregistRealtimeDataCallback(listener: ReadingListener): void
}

/** `w540aBleApi`, `k650t2BleApi`: the operation for stored nights has a name of its own in each. */
export interface W540aApi extends PillowApi {
  downloadW540aHistoryData: Transfer
}
export interface K650t2Api extends PillowApi {
  downloadK650t2HistoryData: Transfer
}

/** Pillows that remember which nights the server has. Odd spellings are the kit's. */
export interface MarkingPillowApi extends PillowApi, DeviceInfoApi<'getDeviceSystemInfo'> {
  sleepDataSummaryAll: Operation<{ starttime: number; endtime: number; type: 1; sort: 0 }, Read<typeof summaries>>
  downloadNewPillowHistoryData: Transfer<{ type: 1; sort: 0; zip: true }>
  /** Marks the nights that begin in this range as uploaded. */
  sleepDataMark: Operation<{ starttime: number; endtime: number; syncState: 1 }>
  /** 1 battery percent, 5 collection state, 6 with 1 asleep, 240 button pressed. */
  registCollectionStatusCallback(listener: ChangeListener): void
  /** Removes all listeners at once. */
  unRegistCollectionStatusCallback(): void
}

/** `w318tBleApi` */
export interface HealthPillowApi extends MarkingPillowApi {
  /** Some of them only accept small packets. */
  initConfig(config: { mtu: boolean }): void
}

/** Some also push their battery level: `km350BleApi`. */
export interface BatteryPushApi extends MarkingPillowApi {
  /** Takes one listener, which can't be removed. */
  registElectCallback(listener: (status: unknown, percent: unknown) => true): void
}

export const clipOnMessage = record({}, { sleepFlag: number, status: number, battery: number })

/** `g730BleApi`, `g730tBleApi`. */
export interface ClipOnApi
  extends BluetoothApi,
    DeviceInfoApi<'getSystemInfo'>,
    MessageSize,
    FirmwareApi,
    WholeFileApi {
  setUserID: Operation<{ userId: number }>
  checkTime: Operation<{ timestamp: number; timezoneOffset: number; season?: 0; seasonOffset?: 0 }>
  getBattery: Operation<object, Battery>
  getMonitorTime: Operation<object>
  changeMonitorState: FinalOperation<{ timestamp: number; status: number }>
  setMonitorTime: Operation<{ hour: number; minute: number; duration: number; week: number }>
  getTemperatureAndHumidity: Operation<object, { temperature: number; humidity: number }>
  downloadHistoryData: Transfer
  /** Keeps one listener at a time. `type` 65: sleep, 66: collection, 64: battery. */
  registerPostMessage(listener: (type: number, reported: unknown) => void): void
}

export const pillow: Readers<PillowApi> = {
  getDeviceInfo: info.getDeviceInfo,
  ...pillowFirmware,
  getBattery: battery,
  getCollectStatus: collection,
}
export const markingPillow: Readers<MarkingPillowApi> = { ...pillow, ...info, sleepDataSummaryAll: summaries }
export const clipOn: Readers<ClipOnApi> = {
  getSystemInfo: info.getSystemInfo,
  getBattery: battery,
  getTemperatureAndHumidity: record({ temperature: number, humidity: number }),
}
