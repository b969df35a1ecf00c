import type { FirmwareUpgradeInfo } from '../../src/platform/server/deviceRecords'
import { fileAddress } from './files'

/** The newest version by kind. Other kinds have none that is newer than what is sold. */
const newest: Record<number, Partial<FirmwareUpgradeInfo> & { devVer: string }> = {
  38: { devVer: '1.53', descr: 'Better sleep stages.<br>Small repairs.' },
  37: { devVer: '1.05', descr: 'Finds its Wi-Fi network again faster.' },
  53: { devVer: '1.46', descr: 'Softer alarm sounds.<br>Small repairs.' },
  11: { devVer: '2.10', descr: 'A warmer night light.' },
}

const FILE_LENGTH = 5000

const offer = (devType: number): FirmwareUpgradeInfo => ({
  devType,
  url: fileAddress(`${devType}-${newest[devType].devVer}.bin`, FILE_LENGTH),
  fileLen: FILE_LENGTH,
  crcDes: 305419896,
  crcBin: 305419896,
  pKey: 'k1',
  hashCode: `fw${devType}`,
  forcedVer: 0,
  ext: '1;2;4',
  ...newest[devType],
})

/** One record for each kind that has an offer. */
export const offers = (kinds: number[]) => [...new Set(kinds)].filter((kind) => kind in newest).map(offer)
