import { beforeEach, expect, test, vi } from 'vitest'
import { openWorld, signIn } from '../../tests/world'
import { useRoot } from '../devices/store/root'
import { launch } from '../platform/launch'
import { isFirstScreen, useQuery } from './navigation'
import { useEntrance } from './useEntrance'

vi.mock('./navigation')

beforeEach(async () => {
  await signIn(openWorld())
  useRoot().UPDATE_COOKIE({ sid: 'S1' })
  Object.assign(launch, { sid: 'S2', userId: '1002', routeParams: { jumpPush: '1' } })
  vi.mocked(useQuery).mockReturnValue({})
})

test.each([
  ['opened by the phone takes the login of the launch', true, '1002', ['S2', '1002', true]],
  ['opened by an old message for somebody else leaves the login alone', true, '1001', ['S1', '1001', true]],
  ['opened from inside the app leaves the login alone', false, '1002', ['S1', '1001', false]],
])('a page %s', (_, isFirst, signedIn, expected) => {
  vi.mocked(isFirstScreen).mockReturnValue(isFirst)
  useRoot().UPDATE_USER_ACCOUNT({ userId: signedIn })
  const { fromMessage } = useEntrance()
  const { cookie, user } = useRoot()
  expect([cookie.sid, user.userId, fromMessage]).toEqual(expected)
})
