import { listOf, number, type Read, record } from '../read'
import { type BluetoothApi, info, type LoginApi, type TellsInfo } from './bluetoothApi'
import {
  type FirmwareApi,
  type MessageSize,
  type PillowFirmwareApi,
  pillowFirmware,
  type WholeFileApi,
} from './firmware'
import type { Operation, Readers } from './operation'
import type { Transfer } from './storedNights'

/** Monitors that tell no status have a normal one. */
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

export const heardReading = (hear: (reading: MonitorReading) => void) => (given: unknown) => {
  const [reading] = liveReadings(given) ?? []
  if (reading) hear(reading)
}
type HearReadings = ReturnType<typeof heardReading>

const changes = listOf(record({ status: number, value: 0 }))

/** The answer says that the push was taken. */
export const heardChanges = (hear: (told: Read<typeof changes>) => void) => (given: unknown) => {
  hear(changes(given) ?? [])
  return true as const
}
type HearChanges = ReturnType<typeof heardChanges>

/** Since when it records, in epoch seconds; 0 when it doesn't. Some also say by `status` 1 that they do. */
const collection = record({ timestamp: 0 }, { status: number })
const summaries = record({ summaryList: listOf(record({ startTime: 0 })) })

/** Pillows and the pad under the sheet. */
export interface PillowApi extends BluetoothApi, TellsInfo<'getDeviceInfo'>, LoginApi, PillowFirmwareApi {
  getBattery: Operation<object, Battery>
  /** `operationType` 0 live data on, 1 off, 240 wait for the button. */
  postNotify: Operation<{ operationType: number; value: number }>
  /** `status` 1 start, 0 stop. */
  setCollectStatus: Operation<{ timestamp: number; status: number }>
  getCollectStatus: Operation<object, Read<typeof collection>>
  registRealtimeDataCallback(hear: HearReadings): void
  unregistRealtimeDataCallback(hear: HearReadings): void
}

/** `w540aBleApi`, `k650t2BleApi`: two monitors with a call of their own each. */
export interface W540aApi extends PillowApi {
  downloadW540aHistoryData: Transfer
}
export interface K650t2Api extends PillowApi {
  downloadK650t2HistoryData: Transfer
}

/** They remember which nights the server has. Spelt so. */
export interface MarkingPillowApi extends PillowApi, TellsInfo<'getDeviceSystemInfo'> {
  sleepDataSummaryAll: Operation<{ starttime: number; endtime: number; type: 1; sort: 0 }, Read<typeof summaries>>
  downloadNewPillowHistoryData: Transfer<{ type: 1; sort: 0; zip: true }>
  /** Nights that begin in the range are marked. */
  sleepDataMark: Operation<{ starttime: number; endtime: number; syncState: 1 }>
  /** 1 battery percent, 5 collection state, 6 with 1 asleep, 240 button pressed. */
  registCollectionStatusCallback(hear: HearChanges): void
  /** Removes all listeners at once. */
  unRegistCollectionStatusCallback(): void
}

/** `w318tBleApi` */
export interface HealthPillowApi extends MarkingPillowApi {
  /** Some of them only take small packages. */
  initConfig(config: { mtu: boolean }): void
}

/** Some tell of their charge by themselves: `km350BleApi`. */
export interface ChargeTellingApi extends MarkingPillowApi {
  /** One hears for as long as the page lives. */
  registElectCallback(hear: (status: unknown, percent: unknown) => true): void
}

export const clipOnMessage = record({}, { sleepFlag: number, status: number, battery: number })

/** `g730BleApi`, `g730tBleApi`. */
export interface ClipOnApi extends BluetoothApi, TellsInfo<'getSystemInfo'>, MessageSize, FirmwareApi, WholeFileApi {
  setUserID: Operation<{ userId: number }>
  checkTime: Operation<{ timestamp: number; timezoneOffset: number; season?: 0; seasonOffset?: 0 }>
  getBattery: Operation<object, Battery>
  getMonitorTime: Operation<object>
  changeMonitorState: Operation<{ timestamp: number; status: number }>
  setMonitorTime: Operation<{ hour: number; minute: number; duration: number; week: number }>
  getTemperatureAndHumidity: Operation<object, { temperature: number; humidity: number }>
  downloadHistoryData: Transfer
  /** One hears at a time. 65 sleep, 66 collection, 64 battery. */
  registerPostMessage(hear: (type: number, told: unknown) => void): void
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
