import type { BoundDevice } from '../kinds/boundDevice'
import type { DeviceLink } from '../links/deviceLink'
import type { Alarms } from './alarms'
import type { Aroma, AromaTimers } from './aroma'
import type { Bed } from './bed'
import type { DeviceClock } from './clock'
import type { FirmwareUpdate } from './firmware'
import type { Hours, KeySetting, NightLightSetting } from './lampSettings'
import type { Light } from './light'
import type { Monitor } from './monitor'
import type { Relax } from './relax'
import type { Setting } from './setting'
import type { MusicEnd, SleepAid } from './sleepAid'
import type { Speaker } from './speaker'

/** What a user can do to a device. Screens show what is there and never ask for a model. */
export interface Controls {
  /** By which it does what its user wants. The nights of a monitor may come another way. */
  link: DeviceLink
  /** What its user finds first, where that isn't always the same. */
  readonly opensAt?: 'light' | 'sleepAid' | 'relax' | 'alarms'
  /** Connects, and waits until the device has told what it does. Answers whether it can be reached. */
  ready?(): Promise<boolean>
  /** Where its user left it, and finds it again. */
  lastTab?: { readonly name: string; note(tab: string): void }
  monitor?: Monitor
  bed?: Bed
  light?: Light
  sleepAid?: SleepAid
  relax?: Relax
  alarms?: Alarms
  clock?: DeviceClock
  speaker?: Speaker
  /** When it ends what a phone plays over it. */
  phoneMusic?: Setting<MusicEnd>
  aroma?: Aroma
  aromaTimers?: AromaTimers
  nightLight?: NightLightSetting
  /** When its clock is dark. */
  darkHours?: Setting<Hours>
  centreKey?: KeySetting
  /** What hands above it do. */
  gestures?: { wave: KeySetting; hover: KeySetting }
  firmware?: FirmwareUpdate
  /** The same for phone apps that open another screen for it. */
  firmwareAtOnce?: FirmwareUpdate
  /** The version of the sounds that it holds, for whoever knows where to ask. */
  soundsVersion?(): Promise<number | undefined>
  /** Back to what the maker sent out. Tells whether the device has done it. */
  reset?(): Promise<boolean>
  /** It leaves its user: the phone keeps nothing of how they used it. */
  forget?(): void
}
export type MakeControls = (device: BoundDevice) => Controls
