/*
 * Measures how long the loading after a sign-in takes while the simulated server answers slowly.
 * With one second per answer, the rounded seconds count the requests that wait for each other,
 * since parallel ones share a second. Each test gets a new world with Anna signed in, and changes
 * the server's data or answers before it calls `loadSlowly`.
 */
import { beforeAll, beforeEach, expect, it } from 'vitest'
import type { World } from '../../sim/world'
import { openWorld, signIn, soon } from '../../tests/world'
import { loadFamilies } from '../devices/capabilities/controlsOf'
import { getSleepAidAndMonitorDevice } from '../devices/scene/roles'
import { useRoot } from '../store/root'
import { loadUserData } from './userData'

const ANNA = 1001

let world: World

// Load the code of the devices now: in the tests no real time passes.
beforeAll(() => loadFamilies([{ deviceId: '38000001', deviceType: 38, deviceName: 'R600000000038' }]))
beforeEach(async () => {
  world = openWorld()
  await signIn(world, ANNA)
})

/** Loads everything while each answer takes a second. Returns the time in seconds. */
function loadSlowly() {
  const start = Date.now()
  // Set after the sign-in of `beforeEach`, so the delay slows only the loading that is measured.
  world.faults.set('network/data', { late: 1000 })
  return soon(
    loadUserData().then(() => Math.round((Date.now() - start) / 1000)),
    60_000,
  )
}

it('waits for only two answers in a row', async () => {
  expect(await loadSlowly()).toBe(2)
})

it('chooses a monitor if there is none, which takes one answer more', async () => {
  // The user's own id with the type -1 is the entry of a role without a device.
  world.server.scenes.setRole(ANNA, 'monitor', { deviceId: String(ANNA), deviceType: -1 })
  expect(await loadSlowly()).toBe(3)
  expect(getSleepAidAndMonitorDevice().monitor.deviceId).toBe('38000001')
})

it('opens the app also when the server’s answers are incomplete', async () => {
  for (const path of ['/pro/account/device/info', '/pro/account/sleep/remind', '/pro/scene/info']) {
    world.faults.set(path, { answer: { status: 0 } })
  }
  // The store starts with false, so without this line the last check would pass even if nothing
  // had been loaded.
  useRoot().newFriendRequest = true
  expect(await loadSlowly()).toBeLessThan(4)
  expect(useRoot().newFriendRequest).toBe(false)
})
