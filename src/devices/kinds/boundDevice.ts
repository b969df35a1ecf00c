import type { FirmwareUpgradeInfo, ServerDevice } from '../../platform/server/deviceRecords'

const NUMBERS = ['deviceType', 'leftRight', 'snoreFlag', 'snInterveneLevel', 'bedType'] as const

type WithNumbers = {
  [Field in keyof ServerDevice]: Field extends (typeof NUMBERS)[number] ? number : ServerDevice[Field]
}

/** A device of the user. `deviceName` and `deviceType` together identify it. */
export interface BoundDevice extends WithNumbers {
  upgradeInfo?: FirmwareUpgradeInfo
}

/** The server may send numbers as text. Everything behind this line compares them as numbers. */
export function readBoundDevice(record: ServerDevice): BoundDevice {
  const sent = NUMBERS.filter((field) => record[field] != null)
  return { ...record, ...Object.fromEntries(sent.map((field) => [field, Number(record[field])])) } as BoundDevice
}
