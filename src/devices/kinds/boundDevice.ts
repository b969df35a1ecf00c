/** The newest firmware that the server offers for a kind. */
export interface FirmwareUpgradeInfo {
  devType: number | string
  /** "1.53": compared as a decimal number. */
  devVer: string
  url: string
  fileLen: number
  crcDes: number
  crcBin: number
  pKey?: string
  hashCode?: string
  /** The release notes, as markup. */
  descr?: string
  /** 1: the user can't decline it. */
  forcedVer?: number | string
  /** Three parts joined by ";". A part that differs from the device's own tells what the upgrade replaces. */
  ext?: string
}

/** A device of the user. `deviceName` and `deviceType` together identify it. */
export interface BoundDevice {
  deviceId: string
  /** The serial number. */
  deviceName: string
  deviceType: number
  deviceVersion?: string | number
  upgradeInfo?: FirmwareUpgradeInfo
  /** "yyyy-MM-dd HH:mm:ss" */
  createTime?: string
  /** The user's side of a two-sided bed: 0 left, 1 right. */
  leftRight?: number
  snoreFlag?: number
  /** How strongly the motion bed answers to snoring, 0 to 2. */
  snInterveneLevel?: number
  wifiName?: string
  macAddr?: string
  /** Sensors found at binding: 1 on one side, 2 on both. */
  bedType?: number
  /** Who sleeps where on a two-sided bed. */
  bindInfo?: { leftRight: number; wifiName: string; snoreFlag: number }[]
  ext?: string
  deviceSingleORDouble?: 'single' | 'double'
}

const NUMBERS = ['deviceType', 'leftRight', 'snoreFlag', 'snInterveneLevel', 'bedType'] as const

type Numbers = (typeof NUMBERS)[number]
export type ServerDevice = Omit<BoundDevice, Numbers> & { [Field in Numbers]?: number | string }

/** The server may send numbers as text. Everything behind this line compares them as numbers. */
export function readBoundDevice(record: ServerDevice): BoundDevice {
  const sent = NUMBERS.filter((field) => record[field] != null)
  return { ...record, ...Object.fromEntries(sent.map((field) => [field, Number(record[field])])) } as BoundDevice
}
