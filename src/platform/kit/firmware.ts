import { number, type Read, record } from '../read'
import type { Checksum } from '../server/deviceRecords'
import type { Operation, Readers } from './operation'

/** How devices nearby take a new firmware, piece by piece. */

interface Piece {
  offset: number
  length: number
}

/** Some pillows know the file by its key and hash, others by its checksums. */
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

/** The first byte that the device lacks, where it holds a part of the file from an earlier try. */
const heldPart = record({ offset: 0 })

export interface MessageSize {
  /** Bytes that fit into one message; known once a link is up. */
  readonly mtu: number
}

/** Pillows. Spelt so. */
export interface PillowFirmwareApi extends MessageSize {
  sendUpdateSummery: Operation<Summary, Read<typeof heldPart>>
  sendUpdateDetail: Operation<Piece & { bufferArr: number[] }>
}

/** Clip-on monitors and lamps, each with message types of their own. */
export interface FirmwareApi {
  /** `version` is 146 for "1.46". */
  sendUpgradeSummary: Operation<{
    msgType: number
    version: number
    length: number
    crcDes: Checksum
    crcBin: Checksum
  }>
  sendUpgradeDetail: Operation<Piece & { msgType: number; content: number[] }>
}

/** Clip-on monitors also get a file whole. Spelt so. */
export interface WholeFileApi {
  sendUpgradeInfo: Operation<{ version: number; length: number; crcDes: Checksum; crcBin: Checksum }>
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

/** Android phones hand a file over by themselves, over classic Bluetooth. Nothing calls it back. */
export interface PushApi {
  /** `answer`: 0 when phone and lamp know each other now. */
  createBond(kind: number, address: string, version: string, answer: (code: number) => void): void
  sendDataByTraditionalBT(
    fileName: string,
    address: string,
    service: string,
    file: number[],
    hear: (report: unknown) => void,
  ): void
}

/** `status` 0: under way, and anything else: broken off. */
export const pushReport = record({ status: number }, { progress: number })

/** What a lamp says that fetches a file from an iPhone. */
export const fileRequest = record({
  /** 0 broken off, 1 how much at once, 4 the next part, 5 all is there. */
  requestType: number,
  len: 0,
  offset: 0,
})
export type FileRequest = Read<typeof fileRequest>

export interface AskingApi {
  readonly DEVICE_CONNECTION_STATE: boolean
  /** It restarts, and then asks for the file. */
  toUpgradeStyle(lamp: { deviceId: string }): void
  createRv22607BLEConnection(deviceId: string): void
  registerUpgradeCmd(hear: (message: unknown) => void): void
  parsePostData(message: unknown): unknown
  upgradeMsg(answer: FileRequest & { seekType?: 0; reserved?: 0 }): void
  sendUpgradeData(part: { data: number[] }): void
  exitUpgradeStyle(lamp: { deviceId: string }): void
}
