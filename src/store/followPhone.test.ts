/*
 * Changes Bluetooth and network while the simulated phone is locked, and expects the store to
 * catch up when the app returns to the foreground.
 */
import { expect, test } from 'vitest'
import { openWorld, pass } from '../../tests/world'
import { followNetwork, followPhone } from './followPhone'
import { useRoot } from './root'

test.each([true, false])('a user who returns finds Bluetooth and network as they are now (on: %s)', async (on) => {
  const { phone } = openWorld()
  // Starts from the opposite of the expected end, so that stale values fail.
  phone.change({ bluetooth: !on, network: on ? 0 : 2 })
  followNetwork()
  followPhone()
  await pass(100)
  phone.lock(true)
  phone.change({ bluetooth: on, network: on ? 2 : 0 })
  phone.foreground()
  await pass(100)
  expect(useRoot()).toMatchObject({ bleEnable: on, networkState: on })
})
