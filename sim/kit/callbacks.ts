import type { Registrations } from '../devices/commands'
import type { Listeners } from '../listeners'
import type { KitPage } from './page'
import { each } from './strict'

type Hear = (...push: unknown[]) => unknown

/**
 * All push messages of Bluetooth lamps come through this registration. A terse kit sends them to the listeners of all
 * lamps.
 */
const MESSAGES = 'registerPostMsgHanlder'
const lampListeners = new WeakMap<KitPage, Listeners<unknown[]>[]>()

/** Most registrations take a function, some a record with a `handler`. */
const functionOf = (hear: Hear | { handler: Hear }) => (typeof hear === 'function' ? hear : hear.handler)

/** The members of a kit object that register and remove callbacks, and `hear`, which passes push messages to them. */
export function callbacksOf<Api>(page: KitPage, name: string, registrations: Registrations<Api>) {
  const table = registrations as Record<string, string | null>
  const heard: Record<string, Listeners<unknown[]>> = each(table, () => page.listeners<unknown[]>())
  const near = lampListeners.get(page) ?? []
  if (heard[MESSAGES]) lampListeners.set(page, [...near, heard[MESSAGES]])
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
    /** The device sends a push message. A fault changes only its last argument. */
    hear(registration: string, push: unknown[]) {
      const isForAll = registration === MESSAGES && page.world.dialect.terse
      const listeners = (isForAll ? lampListeners.get(page) : [heard[registration]])?.filter((one) => one?.count)
      if (!listeners?.length) return
      page.tell(`${name}.${registration}`, push.at(-1), (last) => {
        for (const one of listeners) one.tell(...push.slice(0, -1), last)
      })
    },
  }
}
