import { disableAutoUnmount } from '@vue/test-utils'
import { vi } from 'vitest'

// Test files share a process, which saves three quarters of the time. Each still begins with an app of its own.
vi.useRealTimers()
vi.resetModules()
disableAutoUnmount()
document.body.innerHTML = ''
localStorage.clear()

/**
 * The app tells much on the console. Sent on by the test runner, a late line could reach it after its file was done,
 * which counts as an error. A test that wants to hear the console listens itself.
 */
for (const level of ['log', 'info', 'warn', 'error'] as const) console[level] = () => {}
