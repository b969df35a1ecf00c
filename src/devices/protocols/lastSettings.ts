import { reactive, shallowReadonly } from 'vue'
import type { LampColour } from '../../platform/kit/lampColour'
import { type Read, type Reader, record } from '../../platform/read'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { local, scoped } from '../../platform/storage/local'

/**
 * The last settings of a device, stored on the phone. Earlier versions of the app use the same record, so its other
 * fields are kept.
 */
export function lastSettings<Settings extends object>({ deviceId }: BoundDevice, prefix: string, defaults: Settings) {
  const key = scoped(deviceId, `${prefix}LastInfo`)
  const read = record(defaults) as Reader<Read<Settings> & Settings>
  const settings = reactive(read(local.get(key)) ?? { ...defaults }) as Settings
  function remember(change: Partial<Settings>) {
    const names = Object.keys(change) as (keyof Settings)[]
    // After each command the device's report repeats what the phone has just stored.
    if (names.every((name) => settings[name] === change[name])) return
    Object.assign(settings, change)
    local.set(key, settings)
  }
  return { settings: shallowReadonly(settings), remember, reset: () => remember(defaults) }
}
export type LastSettings<Settings extends object> = ReturnType<typeof lastSettings<Settings>>

/** Colours are stored as "255,35,0,0". */
export function colourFrom(text: string): LampColour {
  const [r, g, b, w] = text.split(',').map((part) => Number(part) || 0)
  return { r, g, b, w: w ?? 0 }
}
export const colourText = ({ r, g, b, w }: LampColour) => [r, g, b, w].join()
