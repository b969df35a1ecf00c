import type { BluetoothApi, BluetoothDeviceInfo } from '../../platform/kit/bluetoothApi'
import type { BoundDevice } from '../kinds/boundDevice'
import type { DeviceKindCode } from '../kinds/codes'
import { getDeviceConfig } from '../kinds/registry'

/** How a new device comes to its user: what it is asked and told before it is theirs. */
export interface Welcome {
  /** The kit's object that speaks to it. */
  api: () => BluetoothApi
  /** Its user shows by its button which one is meant. Tells whether it waits for that now; `undo` ends the wait. */
  awaitButton?: (hear: () => void) => { waits: Promise<boolean>; undo: () => void }
  /** Who its user is, and what else it wants to know. Tells whether it took all of that. */
  introduce?: (info: BluetoothDeviceInfo) => Promise<boolean>
  /** What follows once it is theirs. */
  settle?: (device: BoundDevice) => unknown
}
export type MakeWelcome = (kind: DeviceKindCode) => Welcome

const folders = import.meta.glob<MakeWelcome>('./*/welcome.ts', { import: 'default' })
const folderOf = (kind: DeviceKindCode) => folders[`./${getDeviceConfig(kind).family}/welcome.ts`]

/** Whether the app can bring a device of this kind home. */
export const isWelcome = (kind: DeviceKindCode) => Boolean(folderOf(kind))

export const welcomeOf = async (kind: DeviceKindCode) => (await folderOf(kind)())(kind)
