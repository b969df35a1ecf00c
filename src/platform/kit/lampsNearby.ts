import type { BluetoothApi } from './bluetoothApi'
import type { AskingApi, FirmwareApi, PushApi } from './firmware'
import type { Operation } from './operation'

/** What all lamps say to a phone nearby. */
export interface LampNearbyApi extends BluetoothApi, FirmwareApi, PushApi {
  /** `language` 0 Chinese, 1 any other. */
  userInfo: Operation<{ userId: number; language: 0 | 1 }>
  checkTime: Operation<{ timestamp: number; timezoneOffset: number; season: 0; seasonOffset: 0 }>
}

/** `rv22605Api` */
export interface AromaLightApi extends LampNearbyApi {
  /** Spelt so: back to what the maker sent out. */
  retSystemInfo: Operation<object>
}

/** `rv22607BleApi` */
export interface AromaLampApi extends AromaLightApi, AskingApi {}
