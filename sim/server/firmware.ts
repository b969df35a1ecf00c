import type { FirmwareUpgradeInfo } from '../../src/platform/server/deviceRecords'
import { crc32 } from '../crc32'
import { type Model, modelOf } from '../models'
import { sha256 } from '../sha256'
import { download, fileAddress } from './files'

const FILE_LENGTH = 40_000

/** The server's record of a firmware for one kind of device. */
export function offer(devType: number, { version, text }: NonNullable<Model['newer']>): FirmwareUpgradeInfo {
  const file = fileAddress(`${devType}-${version}.bin`, FILE_LENGTH)
  const bytes = download(file) ?? new Uint8Array()
  const checksum = crc32(bytes)
  return {
    devType,
    devVer: version,
    descr: text,
    url: file,
    fileLen: FILE_LENGTH,
    crcDes: checksum,
    crcBin: checksum,
    pKey: `key-of-${devType}`,
    hashCode: sha256(bytes),
    forcedVer: 0,
    ext: '1;2;4',
  }
}

/** The records of all kinds that have a newer firmware. */
export const offers = (kinds: number[]): FirmwareUpgradeInfo[] =>
  [...new Set(kinds)].flatMap((kind) => {
    const { newer } = modelOf(kind) ?? {}
    return newer ? offer(kind, newer) : []
  })
