import { expect, test } from 'vitest'
import { createWorld } from '../../sim/world'
import { bluetoothEnable, netWorkEnable } from './connectivity'

test('network and Bluetooth count as off when the phone has them off, or can’t say', async () => {
  const { phone, faults } = createWorld()
  phone.openPage(window)
  const both = async () => [await netWorkEnable(), await bluetoothEnable()]
  expect(await both()).toEqual([true, true])
  phone.change({ network: 1, bluetooth: false })
  expect(await both()).toEqual([true, false])
  phone.change({ network: 0, bluetooth: true })
  expect(await both()).toEqual([false, true])
  phone.change({ network: 2 })
  for (const topic of ['network/status', 'ble/status']) faults.set(topic, { refuse: -3 })
  expect(await both()).toEqual([false, false])
})
