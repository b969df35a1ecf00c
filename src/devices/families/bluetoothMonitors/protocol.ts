import type { Battery } from '../../../platform/kit/bluetoothMonitors'
import type { Controls } from '../../capabilities/controls'
import type { Monitor } from '../../capabilities/monitor'
import type { FirmwareLink } from '../../firmware/byPhone'
import type { Transfer } from '../../firmware/firmwareFile'
import type { PieceReceiver } from '../../firmware/inPieces'
import type { NightShelf } from '../../history/shelf'
import type { Reading } from '../../store/reading'

/** What monitors nearby say, each family in words of its own, in words that are the same for all. */
export interface MonitorProtocol {
  link: FirmwareLink
  /** Hears the sleeper about once a second, where it tells so much. Answers the undo. */
  followLive(hear: (reading: Reading) => void): () => void
  /** Since when it records, in epoch seconds; 0 when it doesn't, and when it doesn't say. */
  recordingSince(): Promise<number>
  /** Tells whether the night is over now. */
  stopRecording(): Promise<boolean>
  /** Nothing without an answer. */
  readBattery(): Promise<Battery | undefined>
  /** Hears of the battery what it tells by itself, where it does. Answers the undo. */
  followBattery?(hear: (battery: Partial<Battery>) => void): () => void
  setHours?: Monitor['setHours']
  shelf: NightShelf
  firmware: PieceReceiver
  /** Another way for the file. */
  wholeFile?: Transfer
  /** What it needs once it runs a new firmware. */
  settleIn?(versionBefore: string): Promise<unknown>
  soundsVersion?(): Promise<number | undefined>
  /** What its user can make it do beside watching over a night. */
  more?: Partial<Controls>
}
