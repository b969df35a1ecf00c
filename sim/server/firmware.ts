import type { FirmwareUpgradeInfo } from '../../src/platform/server/deviceRecords'
import { modelOf } from '../models'
import { fileAddress } from './files'

const FILE_LENGTH = 5000

/** One record for each kind that has a newer version than what is sold. */
export const offers = (kinds: number[]): FirmwareUpgradeInfo[] =>
  [...new Set(kinds)].flatMap((devType) => {
    const { newer } = modelOf(devType) ?? {}
    if (!newer) return []
    const file = fileAddress(`${devType}-${newer.version}.bin`, FILE_LENGTH)
    return {
      devType,
      devVer: newer.version,
      descr: newer.text,
      url: file,
      fileLen: FILE_LENGTH,
      crcDes: 305419896,
      crcBin: 305419896,
      pKey: 'k1',
      hashCode: `fw${devType}`,
      forcedVer: 0,
      ext: '1;2;4',
    }
  })
