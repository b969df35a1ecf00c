import type { BoundDevice } from '../kinds/boundDevice'
import { getDeviceConfig } from '../kinds/registry'
import type { Controls, MakeControls } from './controls'

/** A family's folder holds how its devices do what the screens ask. */
const folders = import.meta.glob<MakeControls>('../families/*/controls.ts', { import: 'default' })
const families = new Map<string, MakeControls>()
const held = new Map<string, Controls>()

/** Each family arrives with the first device of it. */
export async function loadFamilies(devices: BoundDevice[]) {
  const names = new Set(devices.map(({ deviceType }) => getDeviceConfig(deviceType).family))
  const missing = [...names].filter((name) => name && !families.has(name)) as string[]
  await Promise.all(missing.map(async (name) => families.set(name, await folders[`../families/${name}/controls.ts`]())))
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
