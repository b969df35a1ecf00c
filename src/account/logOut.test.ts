/*
 * Checks that a log-out leaves nothing running or stored that could reach the next user. One test
 * connects two devices and drops one just before the log-out, the other lets a list of friends
 * arrive after it. Both use fake timers, so that reconnects and late answers come within simulated
 * time, and restore the real ones at the end.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { createWorld } from '../../sim/world'
import { controlsOf, loadFamilies } from '../devices/families/controls'
import type { Reading } from '../devices/families/monitorRoad'
import { useRoot } from '../devices/store/root'
import { connectSession } from '../devices/store/session'
import { refreshFriends } from '../people/friends'
import { logOut } from './logOut'

vi.mock('../ui/navigation', () => ({ go: vi.fn() }))

const mattress = { deviceId: '38000001', deviceType: 38, deviceName: 'R600000000038' }
const pad = { deviceId: '37000001', deviceType: 37, deviceName: 'K65TVS00000037' }

test('a log-out closes the links to devices and forgets what they measured, and a link just lost does not come back', async () => {
  vi.useFakeTimers()
  const world = createWorld()
  world.phone.openPage(window)
  window.tallorbase = world.kit.page
  setActivePinia(createPinia())
  useRoot().userAccount = { lastUser: 'anna@example.com', password: 'moonlight1', userId: '1001' }

  const { server } = world.devices
  const logIn = vi.spyOn(server, 'logIn')
  await loadFamilies([mattress, pad])
  for (const device of [mattress, pad]) controlsOf(device)?.link.connect()
  await vi.advanceTimersByTimeAsync(5000)
  // Both links must stand first, or the zero after the log-out would prove nothing.
  expect(server.connections.size).toBe(2)

  useRoot().realtimeData = { deviceId: mattress.deviceId, side: 0, at: Date.now(), reading: {} as Reading }
  // The pad loses its link right before the log-out, so an attempt to reconnect may still be
  // waiting when everything is closed.
  server.closeNode(world.devices.find(pad.deviceName))
  logOut()
  expect(server.connections.size).toBe(0)
  expect(useRoot().realtimeData).toBeUndefined()
  await vi.advanceTimersByTimeAsync(60_000)
  // The two calls are the first log-ins of mattress and pad. A reconnect within the minute would
  // make a third.
  expect(logIn).toHaveBeenCalledTimes(2)
  vi.useRealTimers()
})

test('a friend list that comes after the log-out belongs to nobody', async () => {
  vi.useFakeTimers()
  const world = createWorld()
  world.phone.openPage(window)
  window.tallorbase = world.kit.page
  setActivePinia(createPinia())
  connectSession()
  const { accounts } = world.server
  useRoot().UPDATE_COUNTRYCODE({ countryCode: 'DE' })
  useRoot().UPDATE_COOKIE({ sid: accounts.logIn(accounts.user(1001), { reply: {} } as never) })
  // Nobody awaits this request, so its answer is still on the way when the log-out empties the
  // list.
  refreshFriends()
  logOut()
  await vi.advanceTimersByTimeAsync(1000)
  expect(useRoot().friendList).toEqual([])
  vi.useRealTimers()
})
