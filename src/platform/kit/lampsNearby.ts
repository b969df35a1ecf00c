import { number, record } from '../read'
import type { BluetoothApi, DeviceInfoApi } from './bluetoothApi'
import type { FirmwareApi, PushApi } from './firmware'
import type { FinalOperation, Operation } from './operation'

/** What all lamps need from a phone that connects over Bluetooth. */
export interface GreetedApi extends BluetoothApi, DeviceInfoApi<'getSystemInfo'> {
  /** `language` 0 Chinese, 1 any other. */
  userInfo: Operation<{ userId: number; language: 0 | 1 }>
  checkTime: Operation<{ timestamp: number; timezoneOffset: number; season: 0; seasonOffset: 0 }>
}

/** How these lamps get new firmware. */
export interface LampFirmwareApi extends FirmwareApi, PushApi {}

/** Lamps that can be reset. */
export interface ResettableApi {
  /** Resets the lamp to its factory settings. The spelling is the kit's. */
  retSystemInfo: FinalOperation<object>
}

const message = record({ deviceType: number, msgType: number })

/** Whether a message has this type and sender. A lamp's kit object may also get messages of other nearby lamps. */
export function isMessage(given: unknown, deviceType: number, msgType: number): boolean {
  const reported = message(given)
  return reported?.deviceType === deviceType && reported.msgType === msgType
}
