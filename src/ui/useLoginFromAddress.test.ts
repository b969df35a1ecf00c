/*
 * Checks whether useLoginFromAddress takes over the login that a page was opened with. A case puts
 * a login into the store or leaves it empty, fills `launch` and the mocked query, and then
 * compares the store with the login it expects. Only the first screen of a phone without a login
 * may accept a complete one.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { openWorld } from '../../tests/world'
import { launch } from '../platform/launch'
import { useRoot } from '../store/root'
import { isFirstScreen, useQuery } from './navigation'
import { useLoginFromAddress } from './useLoginFromAddress'

vi.mock('./navigation')

beforeEach(() => {
  openWorld()
  // The cases write into the same `launch` object, so its sid and userId are emptied before each.
  Object.assign(launch, { sid: undefined, userId: undefined, routeParams: { jumpPush: '1' } })
})

const anna = { sid: 'S1', userId: '1001' }
const loggedOut = { sid: undefined, userId: '' }
const given = { sid: 'S2', userId: '1002' }

// The query counts only if it has a sid, and then its userId counts too. So '1002' from `launch`
// isn't joined to 'S2' from the query.
test.each([
  ['opened by the phone', true, loggedOut, given, {}, given],
  ['with a login in its own query', true, loggedOut, {}, given, given],
  ['with a session but no user', true, loggedOut, { sid: 'S2' }, {}, loggedOut],
  ['with a user, and a session only in its own query', true, loggedOut, { userId: '1002' }, { sid: 'S2' }, loggedOut],
  ['for another user', true, anna, given, {}, anna],
  ['for the same user with another session', true, anna, { sid: 'S2', userId: '1001' }, {}, anna],
  ['opened from inside the app', false, loggedOut, given, {}, loggedOut],
])('a page %s', (_, isFirst, signedIn, launched, asked, expected) => {
  const store = useRoot()
  // Without a sid the store stays as it is, which is the phone without a login.
  if (signedIn.sid) {
    store.UPDATE_COOKIE({ sid: signedIn.sid })
    store.user.userId = signedIn.userId
    store.UPDATE_USER_ACCOUNT({ userId: signedIn.userId })
  }
  Object.assign(launch, launched)
  vi.mocked(useQuery).mockReturnValue(asked)
  vi.mocked(isFirstScreen).mockReturnValue(isFirst)
  const { fromMessage } = useLoginFromAddress()
  expect({ sid: store.cookie.sid, userId: store.user.userId }).toEqual(expected)
  expect(fromMessage).toBe(isFirst)
})
