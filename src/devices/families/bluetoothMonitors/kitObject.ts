import { type Kit, kit } from '../../../platform/kit/kit'
import type { DeviceKindCode } from '../../kinds/codes'
import { familyConfig } from '../../kinds/registry'

/** Kit objects with the same operations. */
export const clipOns = ['g730BleApi', 'g730tBleApi'] as const
export const markingPillows = ['km350BleApi', 'w318tBleApi', 'w672mBleApi'] as const
export const plainPillows = ['w540aBleApi', 'k650t2BleApi'] as const

/** The kit's object for a Bluetooth monitor. */
export type MonitorApi = (typeof clipOns | typeof markingPillows | typeof plainPillows)[number]

/** The kit object for a kind of monitor, which must be one of `names`. */
export function kitObjectOf<Name extends MonitorApi>(kind: DeviceKindCode, names: readonly Name[]): () => Kit[Name] {
  const { bleApi } = familyConfig('bluetoothMonitors', kind)
  const name = names.find((one) => one === bleApi)
  if (!name) throw new Error(`${bleApi} can't do what ${names.join()} can`)
  return () => kit()[name]
}
