import type { BluetoothApi, BluetoothDeviceInfo, InfoCall } from '../../platform/kit/bluetoothApi'
import type { Result } from '../../platform/result'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { untilDone } from '../../platform/untilDone'
import type { DeviceKindCode } from '../kinds/codes'
import { getDeviceConfig } from '../kinds/registry'
import type { WifiSetup } from './wifiSetup'

/** The places in a bed, and which of them have a user. */
export interface BedPlaces {
  /** For how many people it is. */
  places: number
  /** The sides that have a user: 0 left, 1 right. */
  taken: number[]
  /** The bed's Wi-Fi, if another user has bound it. */
  wifiName?: string
  /** The number of sensors, for kinds in which it differs. */
  bedType?: number
}

/** Why a device wasn't added. `away`: it didn't answer, or its button wasn't pressed. `refused`: the server said no. */
export type AddFailure = { why: 'away' } | { why: 'refused'; serverMessage?: string }

/** How a device of this kind is added to an account. */
export interface Onboarding {
  /** The kit's object for Bluetooth. Missing if the device has no Bluetooth. */
  api?: () => BluetoothApi
  /** The operation that returns the device's info; by default `getDeviceInfo`. */
  infoCall?: InfoCall
  /**
   * The user confirms with the device's button. `waits`: whether the device has agreed to wait. `undo` ends the wait.
   */
  awaitButton?: (listener: () => void) => { waits: Promise<boolean>; undo: () => void }
  /** Tells the device its user, and what else it needs. Returns whether it has accepted all of that. */
  tellUser?: (info: BluetoothDeviceInfo) => Promise<boolean>
  afterBinding?: (device: BoundDevice) => unknown
  /** For beds that may be for two. */
  readBedPlaces?: (info: BluetoothDeviceInfo) => Promise<Result<BedPlaces, AddFailure>>
  /** For devices that get the Wi-Fi settings over Bluetooth. */
  setUp?: (device: BoundDevice) => WifiSetup
  /** For devices that get them in a network of their own. */
  ownNetwork?: WifiSetup
  /** Milliseconds after binding in which the device should get no requests. */
  pauseAfterBinding?: number
  /** The server also stores its Bluetooth address. */
  hasAddress?: boolean
}
export type MakeOnboarding = (kind: DeviceKindCode) => Onboarding

const loaders = import.meta.glob<MakeOnboarding>('../families/*/onboarding.ts', { import: 'default' })
const loaderOf = (kind: DeviceKindCode) => loaders[`../families/${getDeviceConfig(kind).family}/onboarding.ts`]

/** Whether the app can add devices of this kind. */
export const canBeAdded = (kind: DeviceKindCode) => Boolean(loaderOf(kind))

export async function onboardingOf(kind: DeviceKindCode): Promise<Onboarding> {
  const makeOnboarding = await untilDone(loaderOf(kind))
  return makeOnboarding(kind)
}
