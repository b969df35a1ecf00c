/*
 * Measures loadAfterLogin by the clock while the server takes a second for each answer, so the
 * seconds tell how many answers had to be awaited one after the other. Requests that run side by
 * side count once. A new world with Anna signed in precedes each test, and the device code is
 * loaded beforehand so that it doesn't disturb the measurement.
 */
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import type { World } from '../../sim/world'
import { openWorld, signIn, soon } from '../../tests/world'
import { loadFamilies } from '../devices/capabilities/controlsOf'
import { getSleepAidAndMonitorDevice } from '../devices/scene/roles'
import { useRoot } from '../devices/store/root'
import { loadAfterLogin } from './afterLogin'

vi.mock('../ui/navigation')

const ANNA = 1001

let world: World

// Code takes real time to arrive.
beforeAll(() => loadFamilies([{ deviceId: '38000001', deviceType: 38, deviceName: 'R600000000038' }]))
beforeEach(async () => {
  world = openWorld()
  await signIn(world, ANNA)
})

/** Seconds until all is loaded, where the server takes a second for each answer. */
function loadSlowly() {
  const start = Date.now()
  world.faults.set('network/data', { late: 1000 })
  return soon(
    loadAfterLogin().then(() => Math.round((Date.now() - start) / 1000)),
    60_000,
  )
}

it('takes the time of two answers', async () => {
  expect(await loadSlowly()).toBe(2)
})

it('finds a monitor for who has none yet, with one answer more', async () => {
  world.server.scenes.setRole(ANNA, 'monitor', { deviceId: String(ANNA), deviceType: -1 })
  expect(await loadSlowly()).toBe(3)
  expect(getSleepAidAndMonitorDevice()[1].deviceId).toBe('38000001')
})

it('lets the user in when the server forgets to send what it promises', async () => {
  // These answers report success but carry no data.
  for (const path of ['/pro/account/device/info', '/pro/account/sleep/remind', '/pro/scene/info']) {
    world.faults.set(path, { answer: { status: 0 } })
  }
  // Starts as true, so that the last check fails if loading leaves the old flag in place.
  useRoot().newFriendRequest = true
  expect(await loadSlowly()).toBeLessThan(4)
  expect(useRoot().newFriendRequest).toBe(false)
})
