/*
 * Checks whose nights the report page shows, and what it knows about the other side of the bed.
 * Each test sets the query through `openedWith` and reads what `useReportOwner` returns. The first
 * group needs only the query and the store; the second runs against a simulated server, where
 * `pass` must let time go by before an answer can be seen. Ids and flags come as numbers or as
 * texts, because in an address every value is a text.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import type { World } from '../../sim/world'
import { openWorld, pass, signIn } from '../../tests/world'
import { setBedCount } from '../devices/bound/bedCount'
import { roleEntry, storeScene } from '../devices/scene/roles'
import { launch } from '../platform/launch'
import { useRoot } from '../store/root'
import { cameByTap, isFirstScreen, useQuery } from '../ui/navigation'
import { useReportOwner } from './useReportOwner'

// Vitest lifts this call above the imports, so `useReportOwner` itself gets the mocked functions
// too.
vi.mock('../ui/navigation')

const mattress = { deviceId: '38000001', deviceName: 'R600000000038', deviceType: 38, leftRight: 0 }
const scene = { sceneBase: { sceneId: 100, devices: [{ deviceRole: 'monitor', deviceType: 38 }] } }

/**
 * The query is read once, during the call. Store, scene and bed count must therefore be set before
 * it.
 */
function openedWith(query: Record<string, unknown>) {
  vi.mocked(useQuery).mockReturnValue(query)
  return useReportOwner()
}

beforeEach(() => {
  localStorage.clear()
  localStorage.setItem('sleep_scene_info', JSON.stringify(scene))
  // `hasSides` needs two sleepers here, besides a two-sided monitor and a `currentSide` in the
  // query.
  setBedCount(mattress.deviceId, 2)
  setActivePinia(createPinia())
  const store = useRoot()
  store.user.userId = '1001'
  store.cookie = { sid: 'S1' }
  store.deviceList = [mattress]
})

const others = { otherUserAvatar: '', otherGender: 1 }

describe('the two sides of a bed', () => {
  test.each([
    ['the own side', { userId: '1001', otherUserId: 1002, currentSide: '0', canClick: true }],
    ['the other side', { userId: 1002, otherUserId: '1001', currentSide: 1, canClick: 'true' }],
  ])('are read from %s', (_, query) => {
    const { userId, side, sleepers, hasSides, isFriend } = openedWith({ ...others, ...query })
    expect([hasSides, isFriend, userId.value]).toEqual([true, false, String(query.userId)])
    // The list is ordered by side and not by who is shown, so 1001 on side 0 comes first in both
    // cases.
    expect(sleepers.value.map(({ userId, isMe, shares }) => [userId, isMe, shares])).toEqual([
      ['1001', true, true],
      ['1002', false, true],
    ])
    // `side` can be written, and `userId` follows it.
    side.value = 1 - side.value
    expect(userId.value).toBe(String(query.otherUserId))
  })

  test('may be not shared, or one', () => {
    const query = { userId: 1001, currentSide: 0 }
    // Sharing holds only for the text or value "true". A 1 doesn't count here, though it does for
    // `syncReport`.
    expect(openedWith({ ...query, otherUserId: 1002, canClick: 1 }).sleepers.value[1].shares).toBe(false)
    setBedCount(mattress.deviceId, 1)
    expect(openedWith(query).hasSides).toBe(false)
  })
})

describe('the server knows who has the other side', () => {
  let world: World
  beforeEach(async () => {
    world = openWorld()
    const store = await signIn(world)
    store.deviceList = [mattress]
    storeScene({ sceneBase: { sceneId: 100, devices: [roleEntry(mattress, 'monitor')] } })
    setBedCount(mattress.deviceId, 2)
  })

  test.each([
    ['its user', false, '1002', true],
    ['no user', true, '', false],
  ])('a report that was opened before the home page knew it soon shows %s', async (_, isFree, userId, shares) => {
    // The entry on side 1 belongs to the partner. Without it the server answers that the side is
    // free.
    const held = world.server.devices.onSide(mattress.deviceId, 1)
    if (held && isFree) world.server.devices.drop(held)

    // Without `otherUserId` the search for the partner starts at once.
    const { sleepers } = openedWith({ userId: 1001, currentSide: 0 })
    // `undefined` means not known yet. An empty text, as in the second case, means that the side
    // has no user.
    expect(sleepers.value[1].userId).toBeUndefined()
    await pass(5000)
    expect(sleepers.value[1]).toMatchObject({ userId, shares })
  })

  test('nobody sees the nights of a partner who has stopped sharing them', async () => {
    // Both ids are given, so opening the page asks the server nothing, and the test has to call
    // `lookForPartner` itself.
    const shown = { userId: 1002, currentSide: 1, otherUserId: 1001, canClick: true }
    const { userId, sleepers, lookForPartner } = openedWith(shown)
    Object.assign(world.server.devices.onSide(mattress.deviceId, 1) ?? {}, { dataShareFlag: 1 })
    lookForPartner()
    await pass(5000)
    // As the partner no longer shares, `side` goes back to the user's own.
    expect([userId.value, sleepers.value[1].shares]).toEqual(['1001', false])
  })

  test('a partner’s report that stays open closes at a return, once they have stopped sharing it', async () => {
    const { userId } = openedWith({ userId: 1002, currentSide: 1, otherUserId: 1001, canClick: true })
    world.phone.background()
    Object.assign(world.server.devices.onSide(mattress.deviceId, 1) ?? {}, { dataShareFlag: 1 })
    await pass(5000)
    // Nothing is asked while the app is in the background; the return to it starts the check.
    expect(userId.value).toBe('1002')
    world.phone.foreground()
    await pass(5000)
    expect(userId.value).toBe('1001')
  })

  test('after a refusal it is asked again when the user wants to see that side', async () => {
    const explain = vi.fn()
    // The two refusals meet the search at the opening, which has nobody to tell, and the first one
    // with `explain`. The third search succeeds, so `explain` is called once in all.
    world.faults.set('/pro/device/api/bind/info', { refuse: 500 }, 2)
    const { sleepers, lookForPartner } = openedWith({ userId: 1001, currentSide: 0 })
    await pass(5000)
    lookForPartner(explain)
    await pass(5000)
    expect(explain).toHaveBeenCalledOnce()
    lookForPartner(explain)
    await pass(5000)
    expect(sleepers.value[1]).toMatchObject({ userId: '1002', shares: true })
  })
})

test('a friend has a record, and a user without a login reads the report like a friend', () => {
  expect(openedWith({ userId: 1004, friend: { userId: 1004, nickname: 'Chloé' } }).isFriend).toBe(true)
  expect(openedWith({ userId: 1001 }).isFriend).toBe(false)
  // Without a `sid` in the cookie the reader counts as a friend, even with the user's own id.
  useRoot().cookie = {}
  expect(openedWith({ userId: 1001 }).isFriend).toBe(true)
})

test('the phone may open the page with a login or with a friend’s record as text', () => {
  useRoot().cookie = {}
  vi.mocked(isFirstScreen).mockReturnValue(true)
  // The `sid` has to reach the store before `isFriend` is worked out. There are no sides, because
  // `currentSide` is missing.
  const own = openedWith({ userId: '1001', sid: 'S2' })
  expect([own.isFriend, own.hasSides, useRoot().cookie.sid]).toEqual([false, false, 'S2'])
  const { friend, isFriend, userId } = openedWith({ userId: '1004', friend: '{"userId":1004,"nickname":"Chloé"}' })
  expect([friend?.nickname, isFriend, userId.value]).toEqual(['Chloé', true, '1004'])
  // The record breaks off and can't be parsed, but its mere presence still marks the report as a
  // friend's.
  const unreadable = openedWith({ userId: '1004', friend: '{"userId":1004,"nick' })
  expect([unreadable.isFriend, unreadable.userId.value]).toEqual([true, '1004'])
})

test('an old push message for another user of this phone opens the user’s own nights', () => {
  Object.assign(launch, { userId: '1002', otherUserId: '1004' })
  useRoot().userAccount.userId = '1001'
  // An empty query falls back on `launch`. Its `userId` 1002 isn't the user's 1001, so all of it
  // is dropped, `otherUserId` included.
  const { userId, sleepers } = openedWith({})
  expect([userId.value, sleepers.value[1].userId]).toEqual(['1001', undefined])
})

test.each([
  [true, true],
  ['true', true],
  [1, true],
  ['1', true],
  [false, false],
  ['false', false],
  [0, false],
  [undefined, false],
])('%j as a flag is %s', (syncReport, expected) => {
  // `syncReport` also needs a tap; without this every case would be false.
  vi.mocked(cameByTap).mockReturnValue(true)
  expect(openedWith({ userId: 1001, syncReport }).syncReport).toBe(expected)
})
