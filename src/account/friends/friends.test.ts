/*
 * Drives the friend screens in a simulated world and checks what the user reads when requests
 * fail, get lost, come too late or meet a dead network. Each test signs in, prepares the server or
 * a fault, opens a page and lets simulated time pass before it looks at the text of the document.
 */
import { expect, test } from 'vitest'
import type { Fault } from '../../../sim/faults'
import { openScreens } from '../../../tests/app'
import { openWorld, pass, signIn } from '../../../tests/world'
import { go } from '../../ui/navigation'
import './FriendList.vue'
import './FriendRequest.vue'
import '../../app/TabShell.vue'
import '../MoreHomePage.vue'

const ANNA = 1001
const NOAH = 1005
const NINA = 1006
const AGREE = '/pro/account/friend/agree'

// A lost answer doesn't undo the acceptance, so the user must read of success. A refusal must read
// as a failure.
test.each<[string, Fault, string]>([
  ['the answer was lost', { lost: true }, 'Successful!'],
  ['the server refuses it', { refuse: 1005 }, 'Something is missing or wrong.'],
])('when a friend was accepted and %s, the user reads what holds', async (_, fault, message) => {
  const world = openWorld()
  await signIn(world)
  world.server.friends.ask(NOAH, ANNA)
  await openScreens()
  await go('/FriendRequest')
  await pass(1000)
  world.faults.set(AGREE, fault, 1)
  document.querySelector<HTMLElement>('[aria-label="Accept Noah"]')?.click()
  await pass(500)
  // Waits in steps of half a second until no loading sign is left, however long the request takes.
  while (document.querySelector('.loading')) await pass(500)
  expect(document.body.textContent).toContain(message)
})

test('a request that was withdrawn leaves the list when the user tries to accept it', async () => {
  const world = openWorld()
  await signIn(world)
  world.server.friends.ask(NOAH, ANNA)
  // A name of 4000 characters also shows that the button's label is cut to fewer than 80.
  world.server.accounts.user(NOAH).user.nickname = 'Noah'.repeat(1000)
  await openScreens()
  await go('/FriendRequest')
  await pass(1000)
  const accept = document.querySelector<HTMLElement>('[aria-label^="Accept Noah"]')
  expect(accept?.getAttribute('aria-label')?.length).toBeLessThan(80)
  // The page still shows the request, so the tap accepts something that the server no longer has.
  // The refusal makes the page load its list again, which is then empty.
  world.server.friends.forget(NOAH)
  accept?.click()
  await pass(2000)
  expect(document.body.textContent).toContain('Something is missing or wrong.')
  expect(document.body.textContent).toContain('No new friend requests')
})

test.each([
  ['/FriendRequest', 'Noah'],
  ['/FriendList', 'Follow Friends, Understan'],
])('%s that was opened without network loads as soon as the network is back', async (page, text) => {
  const world = openWorld()
  await signIn(world, NINA)
  world.server.friends.ask(NOAH, NINA)
  await openScreens()
  // The network goes before the page opens, so already the first load fails.
  world.phone.change({ network: 0 })
  await go(page)
  await pass(60_000)
  expect(document.body.textContent).not.toContain(text)
  world.phone.change({ network: 2 })
  await pass(1000)
  expect(document.body.textContent).toContain(text)
})

test('a user who has left the tab doesn’t read later that its list of friends couldn’t be loaded', async () => {
  const world = openWorld()
  await signIn(world)
  await openScreens()
  world.faults.set('/pro/account/friend/list', { silent: true }, 1)
  await go('/index/MoreHomePage')
  await pass(5000)
  await go('/FriendRequest')
  // The phone ends the request after a minute.
  await pass(56_000)
  // Five seconds on the tab and 56 after it make 61, so the request has ended by now. The toast
  // must exist and be empty: a missing element would give undefined and fail.
  expect(document.querySelector('.qv-toast')?.textContent).toBe('')
})
