import { number, type Read, record } from '../read'
import type { Checksum } from '../server/deviceRecords'
import type { FinalOperation, Operation, Readers } from './operation'

/** How nearby devices receive new firmware, in pieces. */

interface Piece {
  offset: number
  length: number
}

/** Some pillows identify the file by its key and hash, others by its checksums. */
interface FileMark {
  pKey?: string
  hashCode?: string
  encryCrc?: Checksum
  originCrc?: Checksum
}

interface Summary extends FileMark {
  hardMajor: number
  hardMinor: number
  softMajor: number
  softMinor: number
  length: number
}

/** The first byte that the device still needs, if it kept a part of the file from an earlier attempt. */
const heldPart = record({ offset: 0 })

export interface MessageSize {
  /** The most bytes in one message. Known once the device is connected. */
  readonly mtu: number
}

/** Pillows. Odd spellings are the kit's. */
export interface PillowFirmwareApi extends MessageSize {
  sendUpdateSummery: FinalOperation<Summary, Read<typeof heldPart>>
  sendUpdateDetail: Operation<Piece & { bufferArr: number[] }>
}

/** Clip-on monitors and lamps, each with message types of their own. */
export interface FirmwareApi {
  /** `version` is 146 for "1.46". */
  sendUpgradeSummary: FinalOperation<{
    msgType: number
    version: number
    length: number
    crcDes: Checksum
    crcBin: Checksum
  }>
  sendUpgradeDetail: Operation<Piece & { msgType: number; content: number[] }>
}

/** Clip-on monitors can also take a whole file in one call. Odd spellings are the kit's. */
export interface WholeFileApi {
  sendUpgradeInfo: FinalOperation<{ version: number; length: number; crcDes: Checksum; crcBin: Checksum }>
  /** `length`: of one piece. */
  sendHoleUpgradePacket(file: {
    packet: number[]
    offset: number
    length: number
    everyPacketHandle(offset: number, total: number): void
    completion(code: number): void
  }): void
}

export const pillowFirmware: Readers<PillowFirmwareApi> = { sendUpdateSummery: heldPart }

/** Android phones send the file themselves, over classic Bluetooth. This can't be cancelled. */
export interface PushApi {
  /** `answer` gets 0 when phone and lamp are paired. */
  createBond(kind: number, address: string, version: string, answer: (code: number) => void): void
  sendDataByTraditionalBT(
    fileName: string,
    address: string,
    service: string,
    file: number[],
    listener: (report: unknown) => void,
  ): void
}

/** `status` 0: in progress, anything else: aborted. */
export const pushReport = record({ status: number }, { progress: number })

/** What a lamp requests while it fetches the file from an iPhone. */
export const fileRequest = record({
  /** 0: aborted, 1: the size of a part, 4: the next part, 5: complete. */
  requestType: number,
  len: 0,
  offset: 0,
})
export type FileRequest = Read<typeof fileRequest>

export interface FetchingApi {
  readonly DEVICE_CONNECTION_STATE: boolean
  /** The lamp restarts, and then requests the file. */
  toUpgradeStyle(lamp: { deviceId: string }): void
  createRv22607BLEConnection(deviceId: string): void
  registerUpgradeCmd(listener: (message: unknown) => void): void
  parsePostData(message: unknown): unknown
  upgradeMsg(answer: FileRequest & { seekType?: 0; reserved?: 0 }): void
  sendUpgradeData(part: { data: number[] }): void
  exitUpgradeStyle(lamp: { deviceId: string }): void
}
