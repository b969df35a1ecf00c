/*
 * Changes the state of a simulated phone and checks both answers together after each change.
 */
import { expect, test } from 'vitest'
import { openWorld, soon } from '../../tests/world'
import { bluetoothEnable, netWorkEnable } from './connectivity'

test('network and Bluetooth count as off when the phone has them off or gives no status', async () => {
  const { phone, faults } = openWorld()
  const both = () => soon(Promise.all([netWorkEnable(), bluetoothEnable()]))
  expect(await both()).toEqual([true, true])
  phone.change({ network: 1, bluetooth: false })
  expect(await both()).toEqual([true, false])
  phone.change({ network: 0, bluetooth: true })
  expect(await both()).toEqual([false, true])
  // Both are on again, so the refusals alone must turn the results to false.
  phone.change({ network: 2 })
  for (const topic of ['network/status', 'ble/status']) faults.set(topic, { refuse: -3 })
  expect(await both()).toEqual([false, false])
})
