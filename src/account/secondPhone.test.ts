/*
 * Checks that saving on this phone doesn't overwrite what another phone has saved in the meantime.
 * The tests open a page, change the simulated server's records directly so that the store is
 * outdated, then act on the page and leave it. The expectations read the server's records, not the
 * store.
 */
import { beforeEach, expect, test } from 'vitest'
import type { World } from '../../sim/world'
import { openScreens } from '../../tests/app'
import { openWorld, pass, signIn } from '../../tests/world'
import { refreshFriends } from '../people/friends'
import { refreshReminder } from '../people/sleepReminder'
import { MS_PER_SECOND } from '../platform/time/units'
import { useRoot } from '../store/root'
import { go } from '../ui/navigation'

// Loads the screens' modules up front, so the dynamic imports in the routes don't have to load
// them during a test.
import.meta.glob('./*/*.vue', { eager: true })

const ANNA = 1001

let world: World

beforeEach(async () => {
  world = openWorld('2024-03-08T21:00:00')
  const store = await signIn(world)
  const { user } = world.server.accounts.user(ANNA)
  // The extra values go into the store, where the profile page reads its starting copy.
  Object.assign(store.user, user, { gender: '2', birthday: '1990-05-12', height: '168', weight: '60' })
  refreshFriends()
  refreshReminder()
  // The two refreshes above aren't awaited; this gives their answers time to arrive.
  await pass(MS_PER_SECOND)
  await openScreens()
})

async function write(text: string) {
  const input = document.querySelector('input') as HTMLInputElement
  input.value = text
  // Setting value from code fires no event, so Vue would miss the new text without this one.
  input.dispatchEvent(new Event('input'))
  await pass(MS_PER_SECOND)
}
async function leave() {
  world.phone.pressBack()
  await pass(5 * MS_PER_SECOND)
}

const account = () => world.server.accounts.user(ANNA)

test('a new nickname leaves alone what another phone has changed since the profile was opened', async () => {
  await go('/personInfo')
  await pass(MS_PER_SECOND)
  // The store still holds 168 and 60. Sending the whole profile would put them back over 170 and
  // 58.
  Object.assign(account().user, { height: 170, weight: 58, birthday: '1990-05-13 00:00:00' })
  Object.assign(account().userExt, { heightType: 2 })
  await write('Marianne')
  await leave()
  expect(account().user).toMatchObject({ nickname: 'Marianne', height: 170, weight: 58 })
  expect(account().user.birthday).toContain('1990-05-13')
  expect(account().userExt.heightType).toBe(2)
})

test('a look at a friend keeps the name that another phone has given them', async () => {
  const [friend] = useRoot().friendList
  await go('/FriendDetail', { user: friend, query: {} })
  await pass(MS_PER_SECOND)
  world.server.friends.remark(ANNA, friend.userId, 'Sister')
  await leave()
  expect(world.server.friends.of(ANNA)[0].remarkName).toBe('Sister')
})

test.each([
  ['/notification', () => document.querySelectorAll<HTMLElement>('[role=switch]')[2]],
  ['/sleepReminder', () => document.querySelector<HTMLElement>('[role=switch]')],
])('the switch of the bedtime on %s keeps the time that another phone has set', async (page, turner) => {
  await go(page)
  await pass(MS_PER_SECOND)
  // Changed after the page has loaded, so the page still holds the earlier hour. Switching off
  // must send no time, or 23 would be lost.
  account().remind.hour = 23
  turner()?.click()
  await pass(MS_PER_SECOND)
  // useReminderForm saves on leaving, so the check has to come after it.
  await leave()
  expect(account().remind).toMatchObject({ flag: 0, hour: 23, minute: 0 })
})
