import { type Read, record } from '../read'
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
  encryCrc?: number
  originCrc?: number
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

/** Pillows. Spelt so. */
export interface PillowFirmwareApi {
  sendUpdateSummery: Operation<Summary, Read<typeof heldPart>>
  sendUpdateDetail: Operation<Piece & { bufferArr: number[] }>
}

/** Clip-on monitors and lamps, each with message types of their own. */
export interface FirmwareApi {
  /** `version` is 146 for "1.46". */
  sendUpgradeSummary: Operation<{ msgType: number; version: number; length: number; crcDes: number; crcBin: number }>
  sendUpgradeDetail: Operation<Piece & { msgType: number; content: number[] }>
}

export const pillowFirmware: Readers<PillowFirmwareApi> = { sendUpdateSummery: heldPart }
