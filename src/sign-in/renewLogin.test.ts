/*
 * Ends Anna's login on the server and watches how requests, renewLogin and the stored password get
 * along. A refused request triggers the renewal registered in beforeEach, and after a success it
 * is sent again. The tests count messages by path to tell one new login from several, and a
 * repeated request from one that was given up. Other tests cover when refusals close the phone,
 * and what a password change does meanwhile.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import type { World } from '../../sim/world'
import { openWorld, pass, signIn, soon } from '../../tests/world'
import { useNewPassword } from '../account/login/useNewPassword'
import { endLogin } from '../people/forgetUser'
import { hasLoggedOut, isClosed } from '../people/formerUser'
import { api } from '../platform/server/client'
import { setRenewal } from '../platform/server/renewal'
import { useRoot } from '../store/root'
import { replace } from '../ui/navigation'
import { renewLogin } from './renewLogin'

vi.mock('../ui/navigation')

const ANNA = 1001
const LOGIN = '/pro/account/login'
const FRIENDS = '/pro/account/friend/list'

let world: World

beforeEach(async () => {
  vi.clearAllMocks()
  world = openWorld()
  await signIn(world, ANNA)
  setRenewal(renewLogin)
})
// The renewal is registered globally, so it is replaced by one that renews nothing.
afterEach(() => setRenewal(async () => false))

const account = () => world.server.accounts.user(ANNA)
/** The server ends all logins of the user. */
const endLogins = () => world.server.accounts.logOut(account())
const times = (path: string) => world.faults.messages.get(path)?.times ?? 0

test('many requests that fail because the login is over need only one new login', async () => {
  endLogins()
  // All three are under way before the first refusal arrives, so they have to share one renewal.
  const answers = [api.friendList(), api.getPushFlags(), api.bindDeviceList()]
  await pass(5000)
  for (const answer of answers) expect(await answer).toMatchObject({ ok: true })
  // The friend list is sent twice, once refused and once with the new login.
  expect([times(LOGIN), times(FRIENDS)]).toEqual([1, 2])
  // The new login has a new sid, and the phone needs it for its push messages.
  expect(world.phone.alias).toEqual({ userId: String(ANNA), sid: useRoot().cookie.sid })
})

test('a request that is refused for another reason is sent once, and the login stays', async () => {
  expect(await soon(api.searchFriend({ username: 'nobody@example.com' }))).toMatchObject({ ok: false, status: 1003 })
  world.faults.set(FRIENDS, { refuse: 500 })
  expect(await soon(api.friendList())).toMatchObject({ ok: false })
  expect([times('/pro/account/user/search'), times(FRIENDS), times(LOGIN)]).toEqual([1, 1, 0])
})

test('a refused request of a partner doesn’t touch the login of the phone’s user', async () => {
  // This login is unknown to the server, so the request is refused just like one whose login is
  // over. The sender makes the difference.
  const as = { cookie: 'sid=S0', userId: '1002' }
  expect(await soon(api.friendList(undefined, { as }))).toMatchObject({ ok: false })
  expect([times(FRIENDS), times(LOGIN)]).toEqual([1, 0])
})

test('nothing is repeated after the user has logged out', async () => {
  endLogins()
  // Keeps the renewal open for three seconds, so that the log-out after one second falls into it.
  world.faults.set(LOGIN, { late: 3000 })
  api.friendList()
  await pass(1000)
  endLogin('')
  await signIn(world, 1002)
  await pass(10_000)
  expect(times(FRIENDS)).toBe(1)
  // Anna's renewal is answered after Ben has signed in. His cookie must still be the one in the
  // store.
  expect(world.server.accounts.loggedIn({ cookie: `sid=${useRoot().cookie.sid}` }, 'OTHER')?.userId).toBe(1002)
})

const askAgainAfter = async (milliseconds: number) => {
  await pass(milliseconds)
  api.friendList()
  await pass(5000)
}

test('a password that was changed on another phone closes this one, once the server has refused it twice', async () => {
  // The phone still has the old password, so each renewal is refused from here on.
  account().password = 'sunrise77'
  endLogins()
  await askAgainAfter(0)
  // A minute after the first refusal the request doesn't lead to another log-in, so the count
  // stays at 1 and the phone stays open.
  await askAgainAfter(60_000)
  expect([isClosed(), times(LOGIN)]).toEqual([false, 1])
  // After five more minutes the second log-in is tried, and its refusal closes the phone.
  await askAgainAfter(300_000)
  expect([isClosed(), useRoot().cookie.sid]).toEqual([true, ''])
  expect(replace).toHaveBeenCalledWith('/start', expect.anything())
})

test.each([
  ['too many log-ins', { [LOGIN]: 2009 }],
  ['an error', { [LOGIN]: 503 }],
  ['repairs of the whole server', { [LOGIN]: 9999, '/pro/account/user/exist': 9999 }],
])('%s, which the server gives as a reason to refuse the log-in, doesn’t close the phone', async (_, refusals) => {
  endLogins()
  for (const [path, status] of Object.entries(refusals)) world.faults.set(path, { answer: { status } })
  // Eight tries, an hour apart. Far fewer refusals close the phone when the password is wrong, so
  // the reason must count here.
  for (let hour = 0; hour < 8; hour++) await askAgainAfter(3_600_000)
  expect(isClosed()).toBe(false)
  expect(replace).not.toHaveBeenCalled()
  world.faults.clear()
  // Gives the pause after the last refusal time to end, so the next request can renew the login.
  await pass(300_000)
  expect(await soon(api.friendList())).toMatchObject({ ok: true })
})

/** Fills the form for a new password. */
function changePassword(old: string) {
  const { form, submit } = effectScope().run(useNewPassword) as ReturnType<typeof useNewPassword>
  Object.assign(form, { old, new: 'sunrise77' })
  return submit
}

test('requests that fail while the user changes the password don’t close the phone', async () => {
  const submit = changePassword('moonlight1')
  // The answer about the new password is still missing when the login ends below, so the renewal
  // falls into the time when the phone doesn't know which password holds.
  world.faults.set('/pro/account/pwd/reset', { late: 10_000 })
  submit()
  await pass(2000)
  endLogins()
  api.friendList()
  await pass(20_000)
  // The change has won: the user is still logged in, and the store has the new password.
  expect([hasLoggedOut(), useRoot().userAccount.password]).toEqual([false, 'sunrise77'])
  expect(await soon(api.friendList())).toMatchObject({ ok: true })
})

test('after a wrong old password no log-in with the new one is tried, even if it is the right one', async () => {
  // The account already has the password that the form will propose, so a log-in with it would
  // succeed and make the wrong old password look accepted.
  account().password = 'sunrise77'
  changePassword('moonlight2')()
  await pass(70_000)
  expect(times(LOGIN)).toBe(0)
  expect(useRoot().userAccount.password).toBe('moonlight1')
})

test('a new password holds when the server’s answer was lost', async () => {
  const submit = changePassword('moonlight1')
  // The server changes the password, but the form gets no answer and has to find out which one
  // holds.
  world.faults.set('/pro/account/pwd/reset', { lost: true })
  submit()
  await pass(70_000)
  expect(world.phone.memory.secure).toEqual({ account: 'sunrise77' })
})
