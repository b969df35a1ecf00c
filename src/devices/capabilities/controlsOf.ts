import type { BoundDevice } from '../../platform/server/deviceRecords'
import { scoped } from '../../platform/storage/local'
import { untilDone } from '../../platform/untilDone'
import { getDeviceConfig } from '../kinds/registry'
import type { Controls, MakeControls } from './controls'
import { makeResumable } from './makeResumable'

/** Each family's folder says how its devices do what the screens ask. */
const folders = import.meta.glob<MakeControls>('../families/*/controls.ts', { import: 'default' })
const families = new Map<string, MakeControls>()
const held = new Map<string, Controls>()

/** Loads the code for these devices, where that isn't done yet. */
export async function loadFamilies(devices: BoundDevice[]) {
  const names = new Set(devices.map(({ deviceType }) => getDeviceConfig(deviceType).family))
  const missing = [...names].filter((name) => name && !families.has(name)) as string[]
  const load = async (name: string) => families.set(name, await untilDone(folders[`../families/${name}/controls.ts`]))
  await Promise.all(missing.map(load))
}

const keyOf = ({ deviceType, deviceId }: BoundDevice) => `${deviceType}/${deviceId}`

function make(device: BoundDevice): Controls | undefined {
  const { family } = getDeviceConfig(device.deviceType)
  if (!family) return undefined
  const makeControls = families.get(family)
  if (!makeControls) throw new Error(`Call loadFamilies before controlsOf: ${family}`)
  const controls = makeControls(device)
  if (controls.sleepAid) makeResumable(controls.sleepAid, scoped(device.deviceId, 'usualSleepAidMinutes'))
  return controls
}

/** What the app can do with a device: nothing with a former kind. All screens share one object per device. */
export function controlsOf(device: BoundDevice): Controls | undefined {
  const key = keyOf(device)
  const controls = held.get(key) ?? make(device)
  if (controls) held.set(key, controls)
  return controls
}

function endLinks({ link, monitor }: Controls) {
  for (const one of new Set([link, monitor?.link])) one?.end()
}

/** Call this when a device leaves the account. */
export function letGoOf(device: BoundDevice) {
  const controls = held.get(keyOf(device))
  if (controls) endLinks(controls)
  controls?.forget?.()
  held.delete(keyOf(device))
}

/** Call this at a log-out. */
export function letGoOfDevices() {
  for (const controls of held.values()) endLinks(controls)
  held.clear()
}
