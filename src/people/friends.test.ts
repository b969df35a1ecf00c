/*
 * Checks that an answer requested before a change to the friend list can't undo that change.
 */
import { expect, test } from 'vitest'
import { openWorld, pass, signIn, soon } from '../../tests/world'
import { endFriendship, refreshFriends } from './friends'

test('a friend who was removed doesn’t come back with a late answer', async () => {
  const world = openWorld()
  const store = await signIn(world)
  await soon(refreshFriends())
  const [friend, ...others] = store.friendList
  world.faults.set('/pro/account/friend/list', { late: 20_000 }, 1)
  // Not awaited, so that this request is still open when the friend is removed. `endFriendship`
  // then marks its number as outdated.
  refreshFriends()
  await soon(endFriendship(friend))
  // Without this wait the check would pass before the late answer could do harm.
  await pass(20_000)
  expect(store.friendList).toEqual(others)
})
