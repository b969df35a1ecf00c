/*
 * Checks which login is in the store after a page has called useEntrance. Each case sets who is
 * signed in, what `launch` and the page's query hold, and whether the page is the first screen.
 * The navigation module is mocked, so the last two are simply given.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { openWorld } from '../../tests/world'
import { useRoot } from '../devices/store/root'
import { launch } from '../platform/launch'
import { isFirstScreen, useQuery } from './navigation'
import { useEntrance } from './useEntrance'

vi.mock('./navigation')

beforeEach(() => {
  openWorld()
  // `launch` is one object for all cases and is changed in place, so a login from the case before
  // has to be cleared.
  Object.assign(launch, { sid: undefined, userId: undefined, routeParams: { jumpPush: '1' } })
})

const anna = { sid: 'S1', userId: '1001' }
const nobody = { sid: undefined, userId: '' }
const given = { sid: 'S2', userId: '1002' }

// A login is taken whole from one place: a sid in the query with a userId in `launch` makes none.
test.each([
  ['opened by the phone', true, nobody, given, {}, given],
  ['whose own address has a login', true, nobody, {}, given, given],
  ['with a login of no user', true, nobody, { sid: 'S2' }, {}, nobody],
  ['with a user, and a login of none in its address', true, nobody, { userId: '1002' }, { sid: 'S2' }, nobody],
  ['for somebody else', true, anna, given, {}, anna],
  ['that names its user, with a login of whoever wrote it', true, anna, { sid: 'S2', userId: '1001' }, {}, anna],
  ['opened from inside the app', false, nobody, given, {}, nobody],
])('a page %s', (_, isFirst, signedIn, launched, asked, expected) => {
  const store = useRoot()
  if (signedIn.sid) {
    store.UPDATE_COOKIE({ sid: signedIn.sid })
    store.UPDATE_USER({ userId: signedIn.userId })
    store.UPDATE_USER_ACCOUNT({ userId: signedIn.userId })
  }
  Object.assign(launch, launched)
  vi.mocked(useQuery).mockReturnValue(asked)
  vi.mocked(isFirstScreen).mockReturnValue(isFirst)
  const { fromMessage } = useEntrance()
  expect({ sid: store.cookie.sid, userId: store.user.userId }).toEqual(expected)
  // jumpPush is '1' in all cases, so only the first screen decides here.
  expect(fromMessage).toBe(isFirst)
})
