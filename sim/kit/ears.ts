import type { Registrations } from '../devices/commands'
import type { Listeners } from '../listeners'
import type { KitPage } from './page'
import { each } from './strict'

type Hear = (...push: unknown[]) => unknown

/** Most are given a function, some a record with one. */
const functionOf = (hear: Hear | { handler: Hear }) => (typeof hear === 'function' ? hear : hear.handler)

/** The registrations and removals of one kit object, and who hears through them what its device tells by itself. */
export function ears<Api>(page: KitPage, name: string, registrations: Registrations<Api>) {
  const table = registrations as Record<string, string | null>
  const heard: Record<string, Listeners<unknown[]>> = each(table, () => page.listeners<unknown[]>())
  const register = (registration: string) => (hear: Parameters<typeof functionOf>[0]) => {
    if (!table[registration]) heard[registration].clear()
    return heard[registration].add(functionOf(hear))
  }
  const removals = Object.entries(table).flatMap(([registration, removal]) => {
    const remove = (...which: unknown[]) =>
      which.length ? heard[registration].remove(which[0]) : heard[registration].clear()
    return removal ? [[removal, remove]] : []
  })
  return {
    members: { ...each(table, register), ...Object.fromEntries(removals) },
    /** The device tells something; what goes wrong on the way befalls the last thing told. */
    hear(registration: string, push: unknown[]) {
      const listeners = heard[registration]
      if (!listeners?.count) return
      page.tell(`${name}.${registration}`, push.at(-1), (last) => listeners.tell(...push.slice(0, -1), last))
    },
  }
}
