import type { Controls } from '../../capabilities/controls'
import type { FirmwareLink } from '../../firmware/byPhone'
import type { SendFirmware } from '../../firmware/firmwareFile'
import type { PieceReceiver } from '../../firmware/inPieces'
import type { NearbyMonitor } from './monitorNearby'

/** The functions of Bluetooth monitors, in the same form for all kinds. */
export interface MonitorProtocol extends NearbyMonitor {
  link: FirmwareLink
  firmware: PieceReceiver
  /** Sends a firmware file in one call. */
  wholeFile?: SendFirmware
  afterUpgrade?(versionBefore: string): Promise<unknown>
  soundsVersion?(): Promise<number | undefined>
  /** Functions beyond those of a monitor. */
  more?: Partial<Controls>
}
