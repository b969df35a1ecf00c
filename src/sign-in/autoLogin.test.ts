/*
 * Runs autoLogin against a simulated server and phone, and checks what is stored, shown and sent
 * afterwards. Each test begins with a password in the secure store and without a saved user, whom
 * the tests add as they need. Time moves only through pass, so the waiting times of the log-in can
 * be placed exactly around late answers.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import type { World } from '../../sim/world'
import { openWorld, pass } from '../../tests/world'
import { loadFamilies } from '../devices/capabilities/controlsOf'
import { isClosed } from '../people/formerUser'
import { storeCountry, storedCountry } from '../platform/server/hosts'
import { useRoot } from '../store/root'
import { connectSession } from '../store/session'
import { replace } from '../ui/navigation'
import { autoLogin } from './autoLogin'
import { enterApp } from './enter'
import { prepareRequests } from './prepare'
import { useLogIn } from './useLogIn'
import { useSignUp } from './useSignUp'

vi.mock('../ui/navigation')

const anna = { lastUser: 'anna@example.com', userId: '1001' }
const reveal = vi.fn()

let world: World

// Load the code now: in the tests no real time passes.
beforeAll(() => import('./userData'))
beforeAll(() => loadFamilies([{ deviceId: '38000001', deviceType: 38, deviceName: 'R600000000038' }]))
beforeEach(() => {
  vi.clearAllMocks()
  world = openWorld()
  connectSession()
  world.phone.memory.secure.account = 'moonlight1'
  prepareRequests()
})

it('a password that was still stored after a log-out is not used, and is deleted', async () => {
  // An empty user id beside a stored password is the state after a log-out where the phone didn't
  // clear the password.
  useRoot().UPDATE_USER_ACCOUNT({ ...anna, userId: '' })
  autoLogin(reveal)
  await pass(1000)
  expect(reveal).toHaveBeenCalled()
  // No request may go out at all, not even the one for the country.
  expect(world.phone.frames.map(({ message }) => message.topic)).not.toContain('request/network/data')
  expect(world.phone.memory.secure).toEqual({})
})

it('an account of an earlier version logs in, and its password moves to the secure store', async () => {
  localStorage.setItem('userAccount', '{"lastUser":"anna@example.com","password":"moonlight1","userId":1001}')
  // A new Pinia makes the store read the account from localStorage, as at a start of the app.
  setActivePinia(createPinia())
  connectSession()
  world.phone.memory.secure = {}
  autoLogin(reveal)
  await pass(60_000)
  expect([useRoot().user.nickname, world.phone.memory.secure]).toEqual(['Anna', { account: 'moonlight1' }])
  // The old copy of the password must be gone from every key, not just moved.
  expect(JSON.stringify({ ...localStorage })).not.toContain('moonlight1')
})

it('without network a saved account keeps its country, and a new one gets the phone’s', async () => {
  useRoot().UPDATE_USER_ACCOUNT(anna)
  storeCountry('CN')
  world.phone.change({ network: 0 })
  // Runs again because the call before the test found no saved user id, and so chose the phone's
  // country.
  prepareRequests()
  autoLogin(reveal)
  await pass(1000)
  expect(reveal).toHaveBeenCalled()
  expect(storedCountry()).toBe('CN')
  effectScope().run(() => useSignUp(vi.fn()))
  expect(storedCountry()).toBe('DE')
})

it.each([1002, 2009, 503])(
  'a log-in that the server refuses with %i closes the phone, but keeps the account',
  async (status) => {
    useRoot().UPDATE_USER_ACCOUNT(anna)
    // The refusal holds for one request, so the second autoLogin below gets through with the
    // password that was kept.
    world.faults.set('/pro/account/login', { answer: { status } }, 1)
    autoLogin(reveal)
    await pass(1000)
    expect([isClosed(), world.phone.memory.secure]).toEqual([true, { account: 'moonlight1' }])
    autoLogin(reveal)
    await pass(60_000)
    expect([isClosed(), useRoot().user.nickname]).toEqual([false, 'Anna'])
  },
)

/** Ben logs in by hand while the server is slow. */
function logInByHand() {
  const { form, submit } = effectScope().run(() => useLogIn(enterApp)) as ReturnType<typeof useLogIn>
  Object.assign(form, { user: 'ben@example.com', password: 'starlight2', agreed: true })
  world.faults.set('/pro/account/login', { late: 10_000 }, 1)
  submit()
}

it.each([
  ['country', '/pro/account/countrycode'],
  ['login', '/pro/account/login'],
  ['scene', '/pro/scene/info'],
])('a log-in by hand cancels the automatic one, also when the %s of the former user arrives late', async (_, path) => {
  useRoot().UPDATE_USER_ACCOUNT(anna)
  // Differs from the DE expected at the end, so a late answer about Anna's country would show.
  world.server.accounts.user(1001).country = 'AT'
  world.faults.set(path, { late: 20_000 }, 1)
  autoLogin(reveal)
  // At 18 seconds the start board has been shown for three, and the answer held back for 20 is
  // still on its way. It then arrives while Ben's own log-in waits its 10 seconds.
  await pass(18_000)
  // Forgets what was sent for Anna so far, since her requests before Ben's log-in are legitimate.
  world.phone.frames.length = 0
  logInByHand()
  await pass(60_000)
  expect([useRoot().user.nickname, storedCountry()]).toEqual(['Ben', 'DE'])
  // Anna's session ids contain her user id, so this finds requests that still go out in her name.
  expect(JSON.stringify(world.phone.frames)).not.toMatch(/"Cookie":"sid=\w*1001/)
  expect(replace).toHaveBeenCalledOnce()
})
