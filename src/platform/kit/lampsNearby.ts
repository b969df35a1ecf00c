import { number, record } from '../read'
import type { BluetoothApi, TellsInfo } from './bluetoothApi'
import type { FirmwareApi, PushApi } from './firmware'
import type { Operation } from './operation'

/** What all lamps want to know of a phone nearby. */
export interface GreetedApi extends BluetoothApi, TellsInfo<'getSystemInfo'> {
  /** `language` 0 Chinese, 1 any other. */
  userInfo: Operation<{ userId: number; language: 0 | 1 }>
  checkTime: Operation<{ timestamp: number; timezoneOffset: number; season: 0; seasonOffset: 0 }>
}

/** How they get a new firmware. */
export interface LampFirmwareApi extends FirmwareApi, PushApi {}

/** Those that can forget their user. */
export interface ResettableApi {
  /** Spelt so: back to what the maker sent out. */
  retSystemInfo: Operation<object>
}

const message = record({ deviceType: number, msgType: number })

/** Whether a message is of this sort. Each lamp's object may also hear what other lamps near the phone tell. */
export function isMessage(given: unknown, deviceType: number, msgType: number): boolean {
  const told = message(given)
  return told?.deviceType === deviceType && told.msgType === msgType
}
