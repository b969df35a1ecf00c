import type { BoundDevice } from '../../platform/server/deviceRecords'
import type { Moment } from '../../platform/time/moment'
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
import type { EndChoices, MusicEnd, SleepAid } from './sleepAid'
import type { Speaker } from './speaker'

/** The preview of an alarm, a sound or a light that a device shows. */
interface ShownPreview {
  /** Reactive: the device still shows it, as far as the app knows. */
  readonly isOn: boolean
  /** Lets the device return to what it did before. Missing if somebody wants something else since. */
  restore?: () => unknown
  /**
   * Set by the screen, called when a preview begins: notes what the device does, and returns the function for
   * `restore`.
   */
  noteState?: () => () => unknown
}

/** What a user can do with a device. Screens show what is here, and never check the model. */
export interface Controls {
  /** The link for commands. A monitor may upload its nights over another one. */
  link: DeviceLink
  /** The tab that opens first, if that depends on the device's state; `undefined`: the last one. */
  readonly opensAt?: 'light' | 'sleepAid' | 'relax' | 'alarms'
  /** Connects and waits for the device's state. Returns whether it can be reached; 'silent': its state is unknown. */
  ready?(): Promise<boolean | 'silent'>
  preview?: ShownPreview
  /** The tab that was open last, stored on the phone. */
  lastTab?: { readonly name: string; remember(tab: string): void }
  monitor?: Monitor
  bed?: Bed
  light?: Light
  sleepAid?: SleepAid
  relax?: Relax
  alarms?: Alarms
  clock?: DeviceClock
  speaker?: Speaker
  /** When the device ends music that a phone plays over its speaker. */
  phoneMusic?: Setting<MusicEnd> & EndChoices
  aroma?: Aroma
  aromaTimers?: AromaTimers
  nightLight?: NightLightSetting
  /** The hours in which the clock is dark. */
  darkHours?: Setting<Hours>
  centreKey?: KeySetting
  /** What the lamp does when a hand moves or stays above it. */
  gestures?: { wave: KeySetting; hover: KeySetting }
  firmware?: FirmwareUpdate
  /** The same, but the kit gets the whole file at once. Some phone apps open another screen for it. */
  firmwareAtOnce?: FirmwareUpdate
  /** The version of the sounds that are stored in the device. */
  soundsVersion?(): Promise<number | undefined>
  /** Resets the device to its factory settings. Returns whether that worked. */
  reset?(isInTime: Moment): Promise<boolean>
  /** Deletes what the phone has stored about the device. */
  forget?(): void
}
export type MakeControls = (device: BoundDevice) => Controls
