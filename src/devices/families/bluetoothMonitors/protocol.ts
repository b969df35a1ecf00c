import type { Battery } from '../../../platform/kit/bluetoothMonitors'
import type { Controls } from '../../capabilities/controls'
import type { Monitor } from '../../capabilities/monitor'
import type { FirmwareLink } from '../../firmware/byPhone'
import type { Transfer } from '../../firmware/firmwareFile'
import type { PieceReceiver } from '../../firmware/inPieces'
import type { NightStore } from '../../history/nightStore'
import type { Reading } from '../../store/reading'

/** The functions of Bluetooth monitors, in the same form for all kinds. */
export interface MonitorProtocol {
  link: FirmwareLink
  /** Calls `hear` with live readings, about one per second if the monitor has them. Returns the undo. */
  followLive(hear: (reading: Reading) => void): () => void
  /** The start of the current recording in epoch seconds; 0 without one, or if unknown. */
  recordingSince(): Promise<number>
  /** Answers whether the recording has ended. */
  stopRecording(): Promise<boolean>
  /** `undefined` if the request fails. */
  readBattery(): Promise<Battery | undefined>
  /** Calls `hear` when the monitor pushes its battery level. Returns the undo. */
  followBattery?(hear: (battery: Partial<Battery>) => void): () => void
  setHours?: Monitor['setHours']
  nightStore: NightStore
  firmware: PieceReceiver
  /** Sends a firmware file in one call. */
  wholeFile?: Transfer
  afterUpgrade?(versionBefore: string): Promise<unknown>
  soundsVersion?(): Promise<number | undefined>
  /** Functions beyond those of a monitor. */
  more?: Partial<Controls>
}
