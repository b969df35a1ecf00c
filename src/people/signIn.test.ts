/*
 * Checks what `keepLogin` leaves in the store and in `localStorage` when another user logs in, and
 * when the same one does. Every test starts with user 1 logged in, whose profile, friend and
 * `remember` cookie show afterwards what was deleted and what was kept.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { openWorld, pass } from '../../tests/world'
import type { LatestReportSummary } from '../platform/server/latestReports'
import type { FriendRecord } from '../platform/server/records'
import { forThisLogin } from '../platform/server/session'
import { emptyUser, emptyUserExt } from '../store/records'
import { useRoot } from '../store/root'
import { connectSession } from '../store/session'
import { keepLogin, type Login } from './signIn'

const person = (userId: number, more = {}) => ({ ...emptyUser, userId: String(userId), ...more })

/**
 * `more` replaces whole fields: a `record` given there loses the default `sid` and nickname.
 */
const login = (userId: number, more: Partial<Login> = {}): Login => ({
  username: `${userId}@example.com`,
  password: 'nightowl9',
  record: { sid: `S${userId}`, user: person(userId, { nickname: 'Ben' }) },
  cookie: { sid: `S${userId}` },
  ...more,
})

beforeEach(() => {
  openWorld()
  keepLogin(login(1, { cookie: { sid: 'S1', remember: 'R1' } }))
  const { user, userExt, friendList } = useRoot()
  Object.assign(user, { avatar: 'https://api.velorenta.example/avatar/1.png', birthday: '1990-05-12', weight: '60' })
  Object.assign(userExt, { weightType: '2', targetOfSleep: '480' })
  friendList.push({ userId: 1004, nickname: 'Chloé' } as FriendRecord)
})

it('deletes the data of the former user when another one logs in', () => {
  useRoot().mySideReport = { lastestDayReport: [] } as unknown as LatestReportSummary
  // This record has no `sid`, yet the cookie becomes S2, since `keepCookie` reads the login's
  // `cookie` and not the record.
  keepLogin(login(2, { record: { user: person(2, { email: 'new@example.com' }) } }))
  const { user, userExt, cookie, friendList, mySideReport } = useRoot()
  expect(user).toEqual({ ...emptyUser, userId: '2', email: 'new@example.com' })
  expect(userExt).toEqual({ ...emptyUserExt, userId: '2' })
  expect(cookie).toEqual({ sid: 'S2' })
  expect([friendList, mySideReport]).toEqual([[], undefined])
  expect(JSON.parse(localStorage.user)).toEqual(user)
})

it('drops answers to requests of the former user', async () => {
  connectSession()
  const answer = vi.fn()
  // The request starts under user 1. `keepLogin` then runs synchronously, so the login has changed
  // before the answer can be passed on.
  forThisLogin(async () => 'friends').then(answer)
  keepLogin(login(2))
  await pass(0)
  expect(answer).not.toHaveBeenCalled()
})

it('keeps the `remember` cookie when the same user logs in again', () => {
  // The same `userId` skips `forgetUser`, which would have cleared the cookie. The new login
  // brings only a `sid`, so `remember` must survive from the store, while the saved text is made
  // from the new cookie alone.
  keepLogin(login(1))
  expect(useRoot().cookie).toEqual({ sid: 'S1', remember: 'R1' })
  expect(localStorage.cookieStr).toBe('sid=S1')
})
