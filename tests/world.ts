import { createPinia, setActivePinia } from 'pinia'
import { afterEach, expect, vi } from 'vitest'
import { createWorld, type World } from '../sim/world'
import { evening } from './evening'

let world: World | undefined

/** For unit tests: a world of its own, with a page that has stored nothing. Time stands still until the test lets it pass. */
export function openWorld(now: string | Date = evening): World {
  vi.useFakeTimers({ now: new Date(now) })
  localStorage.clear()
  sessionStorage.clear()
  setActivePinia(createPinia())
  world = createWorld(undefined, { dialect: { terse: import.meta.env.MODE === 'terse' } })
  world.phone.openPage(window)
  window.tallorbase = world.kit.page
  return world
}

/** Whoever opened a world asks nothing of it that it doesn't know. */
afterEach(() => {
  vi.useRealTimers()
  const errors = world?.errors ?? []
  world = undefined
  expect(errors).toEqual([])
})

export const pass = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds)

/** The answer, after a time in which even a device that is away has been given up. */
export async function soon<T>(answer: Promise<T>, milliseconds = 5000): Promise<T> {
  await pass(milliseconds)
  return answer
}

/** Somebody has logged in on this phone; Anna, if nobody else is meant. Answers what the app remembers of it. */
export async function signIn({ server }: World, userId = 1001) {
  // The test may have reset the app's modules.
  const { useRoot } = await import('../src/devices/store/root')
  const { connectSession } = await import('../src/devices/store/session')
  const account = server.accounts.user(userId)
  const root = useRoot()
  connectSession()
  root.UPDATE_COUNTRYCODE({ countryCode: account.country })
  root.UPDATE_COOKIE({ sid: server.accounts.logIn(account, { reply: {} }) })
  root.userAccount = { lastUser: account.names[0], password: account.password, userId: String(userId) }
  root.user.userId = String(userId)
  // Code arrives in real time, which stands still for a test.
  const { loadFamilies } = await import('../src/devices/capabilities/controlsOf')
  await loadFamilies(server.devices.of(userId))
  return root
}
