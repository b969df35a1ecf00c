import { disableAutoUnmount } from '@vue/test-utils'
import { setActivePinia } from 'pinia'
import { afterAll, vi } from 'vitest'
import { transformVNodeArgs } from 'vue'

// Runs before each file of unit tests. The files share processes, which saves half of the time, but each begins as if it
// were the only one: with its own modules and an empty page.

/**
 * The app writes much to the console, and the test runner reports an error when a line arrives after the end of a test
 * file. A test that needs the console replaces these functions itself.
 */
for (const level of ['log', 'info', 'warn', 'error'] as const) console[level] = () => {}

vi.resetModules()
disableAutoUnmount()

/** Remembers the properties of an object. Returns a function that restores them, and removes new ones. */
function remember(thing: object, read: (name: string) => unknown) {
  const before = new Map(Object.getOwnPropertyNames(thing).map((name) => [name, read(name)]))
  return () => {
    for (const name of Object.getOwnPropertyNames(thing)) {
      if (!before.has(name)) Reflect.deleteProperty(thing, name)
      else if (read(name) !== before.get(name)) Reflect.set(thing, name, before.get(name))
    }
  }
}

const page = window as unknown as Record<string, { prototype?: object } | undefined>
const prototypes = Object.getOwnPropertyNames(page).flatMap((name) => page[name]?.prototype ?? [])
const restorations = [
  remember(page, (name) => page[name]),
  // Their getters work only on an element.
  ...prototypes.map((prototype) =>
    remember(prototype, (name) => Object.getOwnPropertyDescriptor(prototype, name)?.value),
  ),
]

const address = location.href
const listen = window.addEventListener
const listeners: Parameters<typeof listen>[] = []
window.addEventListener = (...listener: Parameters<typeof listen>) => {
  listeners.push(listener)
  listen(...listener)
}

afterAll(async () => {
  for (const listener of listeners) window.removeEventListener(...listener)
  // Vue keeps the stubs of the last mount, and also those of a shallow one.
  transformVNodeArgs()
  setActivePinia(undefined)
  vi.useRealTimers()
  vi.resetAllMocks()
  vi.unstubAllGlobals()
  vi.unstubAllEnvs()
  for (const restore of restorations) restore()
  history.replaceState(null, '', address)
  localStorage.clear()
  sessionStorage.clear()
  for (const { name = '' } of await cookieStore.getAll()) await cookieStore.delete(name)
  // Empties the document, and removes its listeners.
  document.open()
})
