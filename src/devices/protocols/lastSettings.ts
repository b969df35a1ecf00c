import { reactive, shallowReadonly } from 'vue'
import type { LampColour } from '../../platform/kit/lampColour'
import { type Read, type Reader, record } from '../../platform/read'
import { local, scoped } from '../../platform/storage/local'
import type { BoundDevice } from '../kinds/boundDevice'

/**
 * What a device was told last, kept on the phone. Installed apps hold it under this name: the record is written whole,
 * with whatever else stands in it.
 */
export function lastSettings<Settings extends object>({ deviceId }: BoundDevice, prefix: string, first: Settings) {
  const key = scoped(deviceId, `${prefix}LastInfo`)
  const read = record(first) as Reader<Read<Settings> & Settings>
  const now = reactive(read(local.get(key)) ?? { ...first }) as Settings
  function note(change: Partial<Settings>) {
    Object.assign(now, change)
    local.set(key, now)
  }
  return { now: shallowReadonly(now), note, reset: () => note(first) }
}
export type LastSettings<Settings extends object> = ReturnType<typeof lastSettings<Settings>>

/** Colours are kept as "255,35,0,0". */
export function colourFrom(text: string): LampColour {
  const [r, g, b, w] = text.split(',').map((part) => Number(part) || 0)
  return { r, g, b, w: w ?? 0 }
}
export const colourText = ({ r, g, b, w }: LampColour) => [r, g, b, w].join()
