import { disableAutoUnmount } from '@vue/test-utils'
import { afterAll, vi } from 'vitest'
import { transformVNodeArgs } from 'vue'

// Runs before each file of unit tests. The files share processes, which saves half of the time, but each gets its own
// modules and an empty page.

/**
 * The app writes much to the console, and the test runner reports an error when a line arrives after the end of a test
 * file. A test that needs the console replaces these functions itself.
 */
for (const level of ['log', 'info', 'warn', 'error'] as const) console[level] = () => {}

vi.resetModules()
disableAutoUnmount()

const address = location.href
const listen = window.addEventListener
const listeners: Parameters<typeof listen>[] = []
window.addEventListener = (...listener: Parameters<typeof listen>) => {
  listeners.push(listener)
  listen(...listener)
}

afterAll(() => {
  for (const listener of listeners) window.removeEventListener(...listener)
  window.addEventListener = listen
  // Vue keeps the stubs of the last mount, and also those of a shallow one.
  transformVNodeArgs()
  vi.useRealTimers()
  vi.resetAllMocks()
  vi.unstubAllGlobals()
  vi.unstubAllEnvs()
  history.replaceState(null, '', address)
  localStorage.clear()
  sessionStorage.clear()
  document.documentElement.removeAttribute('style')
  document.body.replaceChildren()
})
