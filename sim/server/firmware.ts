import type { FirmwareUpgradeInfo } from '../../src/platform/server/deviceRecords'
import { crc32 } from '../crc32'
import { modelOf } from '../models'
import { sha256 } from '../sha256'
import { download, fileAddress } from './files'

const FILE_LENGTH = 40_000

/** One record for each kind that has a newer version than what is sold. */
export const offers = (kinds: number[]): FirmwareUpgradeInfo[] =>
  [...new Set(kinds)].flatMap((devType) => {
    const { newer } = modelOf(devType) ?? {}
    if (!newer) return []
    const file = fileAddress(`${devType}-${newer.version}.bin`, FILE_LENGTH)
    const bytes = download(file) ?? new Uint8Array()
    const checksum = crc32(bytes)
    return {
      devType,
      devVer: newer.version,
      descr: newer.text,
      url: file,
      fileLen: FILE_LENGTH,
      crcDes: checksum,
      crcBin: checksum,
      pKey: `key-of-${devType}`,
      hashCode: sha256(bytes),
      forcedVer: 0,
      ext: '1;2;4',
    }
  })
