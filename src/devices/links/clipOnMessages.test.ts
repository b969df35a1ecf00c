/*
 * Checks against a simulated phone how the answers to messages for a clip-on monitor are read.
 */
import { expect, test } from 'vitest'
import { deviceOf } from '../../../tests/nearby'
import { openWorld, soon } from '../../../tests/world'
import { readDeviceInfoByNative, sendTimeByNative } from './clipOnMessages'

const monitor = deviceOf('TULME')
const letters = (text: string) => Array.from(text, (letter) => letter.charCodeAt(0))

// The first byte is the status. Then 2, 1 reads as 2.01 and 1, 29 as 1.29. With status 10 the
// monitor refuses, yet the time counts as sent; a refusal by the phone itself gives false.
test.each([
  [
    { answer: { payload: [0, 2, 1, 1, 29, 0, 0, 0, 0, ...letters('B1')] } },
    { ok: true, data: { hardwareVersion: 2.01, softwareVersion: 1.29, deviceId: 'B1' } },
    true,
  ],
  [{ answer: { payload: [10] } }, { ok: false, status: 10 }, true],
  [{ refuse: -1 }, { ok: false, status: -1 }, false],
])('messages to a clip-on monitor through the phone: an answer of %j is read', async (fault, info, sent) => {
  const world = openWorld()
  world.faults.set('ble/sendMsg', fault)
  expect(await soon(readDeviceInfoByNative(monitor))).toMatchObject(info)
  expect(await soon(sendTimeByNative(monitor, { text: 'A', number: 1 }))).toBe(sent)
})
