import type { FirmwareRoad } from '../firmware/firmwareRoad'
import type { BoundDevice } from '../kinds/boundDevice'
import { getDeviceConfig } from '../kinds/registry'
import type { DeviceLink } from '../links/deviceLink'
import type { Alarms } from './alarms'
import type { Aroma, AromaTimers } from './aroma'
import type { Bed } from './bed'
import type { DeviceClock } from './clock'
import type { Hours, KeySetting, NightLightSetting } from './lampSettings'
import type { Light } from './light'
import type { MonitorRoad } from './monitorRoad'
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
  lastTab?: { readonly now: string; note(tab: string): void }
  monitor?: MonitorRoad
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
  firmware?: FirmwareRoad
  /** The same for phone apps that open another screen for it. */
  firmwareAtOnce?: FirmwareRoad
  /** The version of the sounds that it holds, for whoever knows where to ask. */
  soundsVersion?(): Promise<number | undefined>
  /** Back to what the maker sent out. Tells whether the device has done it. */
  reset?(): Promise<boolean>
  /** It leaves its user: the phone keeps nothing of how they used it. */
  forget?(): void
}
export type MakeControls = (device: BoundDevice) => Controls

/** A family's folder holds how its devices do what the screens ask. */
const folders = import.meta.glob<MakeControls>('./*/controls.ts', { import: 'default' })
const families = new Map<string, MakeControls>()
const held = new Map<string, Controls>()

/** Each family arrives with the first device of it. */
export async function loadFamilies(devices: BoundDevice[]) {
  const names = new Set(devices.map(({ deviceType }) => getDeviceConfig(deviceType).family))
  const missing = [...names].filter((name) => name && !families.has(name)) as string[]
  await Promise.all(missing.map(async (name) => families.set(name, await folders[`./${name}/controls.ts`]())))
}

const keyOf = ({ deviceType, deviceId }: BoundDevice) => `${deviceType}/${deviceId}`

/** A device has the same controls for every screen; none where its family isn't known. */
export function controlsOf(device: BoundDevice): Controls | undefined {
  const key = keyOf(device)
  const controls = held.get(key) ?? families.get(getDeviceConfig(device.deviceType).family ?? '')?.(device)
  if (controls) held.set(key, controls)
  return controls
}

function endLinks({ link, monitor }: Controls) {
  for (const one of new Set([link, monitor?.link])) one?.end()
}

/** The device is nobody's any more, or another user's. */
export function letGoOf(device: BoundDevice) {
  const controls = held.get(keyOf(device))
  if (controls) endLinks(controls)
  controls?.forget?.()
  held.delete(keyOf(device))
}

/** The devices are another user's from now on, or nobody's. */
export function letGoOfDevices() {
  for (const controls of held.values()) endLinks(controls)
  held.clear()
}
