import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { openWorld, pass, signIn } from '../../../tests/world'
import { controlsOf, loadFamilies } from '../../devices/families/controls'
import type { Reading } from '../../devices/families/monitorRoad'
import { useRoot } from '../../devices/store/root'
import { refreshFriends } from '../../people/friends'
import { launch } from '../../platform/launch'
import { logOut } from './logOut'

vi.mock('../../ui/navigation', () => ({ go: vi.fn() }))

const mattress = { deviceId: '38000001', deviceType: 38, deviceName: 'R600000000038' }
const pad = { deviceId: '37000001', deviceType: 37, deviceName: 'K65TVS00000037' }

test('a log-out closes the links to devices and forgets what they measured, and a link just lost does not come back', async () => {
  const world = openWorld()
  await signIn(world)

  const { server } = world.devices
  const logIn = vi.spyOn(server, 'logIn')
  await loadFamilies([mattress, pad])
  for (const device of [mattress, pad]) controlsOf(device)?.link.connect()
  await pass(5000)
  expect(server.connections.size).toBe(2)

  useRoot().realtimeData = { deviceId: mattress.deviceId, side: 0, at: Date.now(), reading: {} as Reading }
  server.closeNode(world.devices.find(pad.deviceName))
  logOut()
  expect(server.connections.size).toBe(0)
  expect(useRoot().realtimeData).toBeUndefined()
  await pass(60_000)
  expect(logIn).toHaveBeenCalledTimes(2)
})

test('the login with which the phone opened the page goes too', async () => {
  await signIn(openWorld())
  Object.assign(launch, { language: 'de', sid: 'S1', userId: '1001' })
  logOut()
  for (const params of [launch, JSON.parse(localStorage.referrerParams)]) {
    expect([params.language, params.sid, params.userId]).toEqual(['de', undefined, undefined])
  }
})

test('a friend list that comes after the log-out belongs to nobody', async () => {
  await signIn(openWorld())
  refreshFriends()
  logOut()
  await pass(1000)
  expect(useRoot().friendList).toEqual([])
})

test('the next account does not find which messages the last one wanted', async () => {
  const store = await signIn(openWorld())
  store.SLEEPPUSH({ pushFlag: 0 })
  store.FRIENDPUSH({ pushFriendFlag: 0 })
  logOut()
  setActivePinia(createPinia())
  expect([useRoot().sleepPushStatus, useRoot().friendPushStatus]).toEqual([{ pushFlag: 1 }, { pushFriendFlag: 1 }])
})
