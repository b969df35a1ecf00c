import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createWorld, type World } from '../../sim/world'
import { useRoot } from '../devices/store/root'
import { connectSession } from '../devices/store/session'
import { replace } from '../ui/navigation'
import { autoLogin } from './autoLogin'
import { prepareRequests } from './prepare'
import { keepLogin, logIn } from './signIn'

vi.mock('../ui/navigation')

const anna = { lastUser: 'anna@example.com', userId: '1001' }
const later = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds)
const reveal = vi.fn()

let world: World

beforeEach(() => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  localStorage.clear()
  setActivePinia(createPinia())
  connectSession()
  world = createWorld()
  world.phone.openPage(window)
  world.phone.memory.secure.account = 'moonlight1'
  prepareRequests()
})
afterEach(() => {
  vi.useRealTimers()
})

it('a password that outlived a log-out lets nobody in, and is cleared', async () => {
  useRoot().UPDATE_USER_ACCOUNT({ ...anna, userId: '' })
  autoLogin(reveal)
  await later(1000)
  expect(reveal).toHaveBeenCalled()
  expect(world.phone.frames.map(({ message }) => message.topic)).not.toContain('request/network/data')
  expect(world.phone.memory.secure).toEqual({})
})

it('a login that comes too late does not push out whoever logged in by hand meanwhile', async () => {
  useRoot().UPDATE_USER_ACCOUNT(anna)
  world.faults.set('/pro/account/login', { late: 40_000 }, 1)
  autoLogin(reveal)
  await later(20_000)
  expect(reveal).toHaveBeenCalled()
  logIn('ben@example.com', 'starlight2').then((login) => login.ok && keepLogin(login.data))
  await later(60_000)
  expect(useRoot().user.nickname).toBe('Ben')
  expect(replace).not.toHaveBeenCalled()
})
