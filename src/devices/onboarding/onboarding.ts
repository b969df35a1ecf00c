import type { BluetoothApi, BluetoothDeviceInfo, InfoCall } from '../../platform/kit/bluetoothApi'
import type { Result } from '../../platform/result'
import type { BoundDevice } from '../kinds/boundDevice'
import type { DeviceKindCode } from '../kinds/codes'
import { getDeviceConfig } from '../kinds/registry'
import type { WifiSetup } from './wifiSetup'

/** Who sleeps where in a bed before its new user does. */
export interface BedPlaces {
  /** How many people it is for. */
  places: number
  /** Sides that belong to somebody: 0 left, 1 right. */
  taken: number[]
  /** The network that it is in, as somebody has bound it already. */
  wifiName?: string
  /** How many sensors it has, where that isn't the same for all. */
  bedType?: number
}

/** How a new device comes to its user: what it is asked and told before it is theirs. */
export interface Onboarding {
  /** The kit's object that speaks to it over Bluetooth. Without one it hears nobody there. */
  api?: () => BluetoothApi
  /** The question for who it is, where that isn't `getDeviceInfo`. */
  infoCall?: InfoCall
  /** Its user shows by its button which one is meant. Tells whether it waits for that now; `undo` ends the wait. */
  awaitButton?: (hear: () => void) => { waits: Promise<boolean>; undo: () => void }
  /** Who its user is, and what else it wants to know. Tells whether it took all of that. */
  introduce?: (info: BluetoothDeviceInfo) => Promise<boolean>
  /** What follows once it is theirs. */
  settle?: (device: BoundDevice) => unknown
  /** A bed may be for two. Where nobody can tell, the server may have `said` why. */
  lookForSleepers?: (info: BluetoothDeviceInfo) => Promise<Result<BedPlaces, { said?: string }>>
  /** It works over the home's Wi-Fi, and hears over Bluetooth which one that is. */
  setUp?: (device: BoundDevice) => WifiSetup
  /** Or it hears so in the network that it opens itself. */
  ownNetwork?: WifiSetup
  /** Milliseconds in which nobody should ask anything of it once it is theirs. */
  settlesIn?: number
  /** Phones also know it by its Bluetooth address. */
  hasAddress?: boolean
}
export type MakeOnboarding = (kind: DeviceKindCode) => Onboarding

const folders = import.meta.glob<MakeOnboarding>('../families/*/onboarding.ts', { import: 'default' })
const folderOf = (kind: DeviceKindCode) => folders[`../families/${getDeviceConfig(kind).family}/onboarding.ts`]

/** Whether the app can bring a device of this kind home. */
export const canBeAdded = (kind: DeviceKindCode) => Boolean(folderOf(kind))

export const onboardingOf = async (kind: DeviceKindCode) => (await folderOf(kind)())(kind)
