import { enableAutoUnmount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, vi } from 'vitest'
import { ownClock } from '../sim/clock'
import { fetchAcross } from '../sim/phone/crossOrigin'
import { standstill } from '../sim/standstill'
import { createWorld, type World } from '../sim/world'
import { evening } from './evening'

let world: World | undefined
let isLeaping = false

/** Replaces the page's timers with those that can stand still. The world's own go on. Returns both. */
function timersOfPage() {
  const own = { setTimeout, setInterval, clearTimeout, clearInterval }
  const { run, cancel, hold } = standstill((work) => own.setTimeout(work))
  const begin = (name: 'setTimeout' | 'setInterval') =>
    Object.assign((work: (...given: unknown[]) => void, milliseconds?: number, ...given: unknown[]) => {
      const timer = own[name](() => run(timer, () => work(...given)), milliseconds)
      return timer
    }, own[name])
  const end = (name: 'clearTimeout' | 'clearInterval') =>
    Object.assign((timer?: ReturnType<typeof setTimeout>) => {
      cancel(timer)
      own[name](timer)
    }, own[name])
  Object.assign(globalThis, {
    setTimeout: begin('setTimeout'),
    setInterval: begin('setInterval'),
    clearTimeout: end('clearTimeout'),
    clearInterval: end('clearInterval'),
  })
  return { own, hold }
}

/**
 * For unit tests: a new world, and a page without stored data. Time passes only when the test calls `pass` or `soon`.
 */
export function openWorld(now: string | Date = evening): World {
  vi.useFakeTimers({ now: new Date(now) })
  localStorage.clear()
  sessionStorage.clear()
  setActivePinia(createPinia())
  const { own, hold } = timersOfPage()
  const clock = { ...ownClock, setTimeout: own.setTimeout, isLeaping: () => isLeaping }
  const opened = createWorld(clock, { dialect: { terse: import.meta.env.MODE === 'terse' } })
  world = opened
  opened.phone.onChange(() => hold(opened.phone.holdsPage))
  opened.phone.openPage(window)
  window.tallorbase = opened.kit.page
  window.fetch = async (input, init) => fetchAcross(opened.phone, new Request(input, init))
  return opened
}

/** Goes up when a test begins, ends, or runs out of time. */
let stage = 0
beforeEach(({ signal }) => {
  stage++
  signal.addEventListener('abort', () => {
    stage++
    // Ends its jump in time.
    vi.clearAllTimers()
  })
})

/** A test fails when it has sent a request that the world doesn't know. */
afterEach(async () => {
  // The tabs also load the code of the report. No test must end in the middle of that.
  await vi.dynamicImportSettled()
  stage++
  vi.clearAllTimers()
  vi.useRealTimers()
  const errors = world?.errors ?? []
  world = undefined
  expect(errors).toEqual([])
})

/** Closes what a test has left open, while its time is still simulated. */
enableAutoUnmount(afterEach)

export async function pass(milliseconds: number) {
  const own = stage
  await vi.advanceTimersByTimeAsync(milliseconds)
  // The test runner can't stop a test that has run out of time. It ends here, before it changes the world of the next one.
  if (own !== stage) await new Promise(() => {})
}

/** Lets hours pass. Devices send their live values less often meanwhile, which makes a night short. */
export async function passHours(hours: number) {
  isLeaping = true
  await pass(hours * 3_600_000 - 60_000)
  isLeaping = false
  await pass(60_000)
}

/** Returns the answer after some time. By default that is longer than the timeout for an offline device. */
export async function soon<T>(answer: Promise<T>, milliseconds = 5000): Promise<T> {
  await pass(milliseconds)
  return answer
}

/** Logs a user in on this phone, by default Anna. Returns the app's store. */
export async function signIn({ server }: World, userId = 1001) {
  // The test may have reset the app's modules.
  const { useRoot } = await import('../src/store/root')
  const { connectSession } = await import('../src/store/session')
  const { storeCountry } = await import('../src/platform/server/hosts')
  const account = server.accounts.user(userId)
  const root = useRoot()
  connectSession()
  storeCountry(account.country)
  root.UPDATE_COOKIE({ sid: server.accounts.logIn(account, { reply: {} }) })
  root.userAccount = { lastUser: account.names[0], password: account.password, userId: String(userId) }
  root.user.userId = String(userId)
  // Load the code of the devices now: in the test no real time passes.
  const { loadFamilies } = await import('../src/devices/capabilities/controlsOf')
  await loadFamilies(server.devices.of(userId))
  return root
}
