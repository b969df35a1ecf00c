/*
 * Tests connecting over Bluetooth against simulated devices. Each test starts with a new world and
 * an opened app, connects through the controls of a device, and then checks the outcome, the
 * link's state or the requests that the simulated device has recorded. Faults are set in the world
 * under the device's name and the operation.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { Kind } from '../../../sim/models'
import type { World } from '../../../sim/world'
import { deviceOf, openApp } from '../../../tests/nearby'
import { openWorld, pass, soon } from '../../../tests/world'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { MS_PER_SECOND } from '../../platform/time/units'
import type { FirmwareLink } from '../firmware/byPhone'

let world: World

beforeEach(async () => {
  world = openWorld()
  await openApp(world)
})

/**
 * Loads the device's family before asking for its controls. A device without controls counts as
 * not connected.
 */
async function connect(device: BoundDevice) {
  const { controlsOf, loadFamilies } = await import('../capabilities/controlsOf')
  await loadFamilies([device])
  return soon(controlsOf(device)?.link.connect() ?? Promise.resolve(false), 15_000)
}

test.each<[kind: Kind, ...words: string[]]>([
  ['TULME', 'getSystemInfo', 'setUserID', 'checkTime'],
  ['W540A', 'getDeviceInfo', 'login'],
  ['KM350', 'getDeviceInfo', 'login'],
  ['W672M', 'getDeviceInfo', 'login'],
  ['VEY2_B', 'getSystemInfo', 'userInfo', 'checkTime'],
  ['VEY_RVB_7', 'getSystemInfo', 'login'],
  ['FJR350', 'getDeviceInfo'],
])('%s is asked for its info, and then reported its user', async (kind, ...words) => {
  const device = deviceOf(kind)
  expect(await connect(device)).toBe(true)
  const { sent } = world.devices.find(device.deviceName)
  // Compares only as many requests as there are words, so the order at the start matters and later
  // requests don't. For W540A these are the first two.
  expect(sent.slice(0, words.length).map(({ operation }) => operation)).toEqual(words)
})

test.each<[kind: Kind, logIn: string, stays: boolean]>([
  ['VEY2_B', 'userInfo', true],
  ['TD640B', 'login', true],
  ['W318T', 'login', true],
  ['KM350', 'login', false],
  ['W672M', 'login', false],
  ['TULME', 'setUserID', false],
])('a %s that refuses its %s stays connected: %s', async (kind, logIn, stays) => {
  const device = deviceOf(kind)
  const { sent } = world.devices.find(device.deviceName)
  // The refusal lasts until the faults are cleared, so repeated logins during `connect` fail too.
  // Whether the link then stays up depends on `needsUser` in its protocol.
  world.faults.set(`${device.deviceName}.${logIn}`, { refuse: 1 })
  expect(await connect(device)).toBe(stays)
  if (!stays) return
  // It hears of its user a little later.
  world.faults.clear()
  // Requests up to here include the refused logins. Only those after this position show that the
  // login was repeated.
  const { length } = sent
  await pass(5000)
  expect(sent.slice(length).map(({ operation }) => operation)).toContain(logIn)
})

test('a pillow that has restarted leaves the connection to another one that was opened meanwhile', async () => {
  const { controlsOf } = await import('../capabilities/controlsOf')
  const [updated, opened] = [deviceOf('W318T'), deviceOf('W319T')]
  await connect(updated)
  const link = controlsOf(updated)?.link as FirmwareLink
  // Not awaited, so that the other pillow connects within the 20 seconds. It takes over the kit
  // object, and `release` sets `wanted` to false on the first link. When the time is up, `restart`
  // therefore gives false without a new attempt.
  const restarted = link.restart(20 * MS_PER_SECOND)
  await connect(opened)
  expect(await soon(restarted, 30 * MS_PER_SECOND)).toBe(false)
  expect([link.state, controlsOf(opened)?.link.state]).toEqual(['offline', 'connected'])
})

test.each([
  ['zh-cn', 0],
  ['zh-tw', 1],
])('if the app is in %s, lamps get the language code %i', async (language, code) => {
  const { loadTexts } = await import('../../i18n')
  // The language has to be loaded before connecting, because its code is sent with the login.
  await loadTexts(language)
  const lamp = deviceOf('VEY_RVB')
  await connect(lamp)
  expect(world.devices.find(lamp.deviceName).sent).toContainEqual(
    expect.objectContaining({ operation: 'userInfo', record: expect.objectContaining({ language: code }) }),
  )
})

test('a device without a serial number isn’t mistaken for one nearby', async () => {
  // Only the name differs from that of a device in the simulated world.
  expect(await connect({ ...deviceOf('W318T'), deviceName: '' })).toBe(false)
})

test('the code of the health pillow comes from the device kit', async () => {
  const DEVICE_TYPE = { DEVICE_TYPE_W318T: 20499 }
  // The other members of the kit are still inherited from the page, which itself stays unchanged.
  window.tallorbase = Object.assign(Object.create(world.kit.page), { DEVICE_TYPE })
  // The registry has to be loaded anew to see the replaced kit.
  vi.resetModules()
  const { getDeviceType } = await import('../kinds/registry')
  expect(getDeviceType('W35TH00000083')).toBe(20499)
})

test.each<[kind: Kind, answered: number]>([
  ['W540A', 0],
  ['W540A', 1],
  ['VEY2_B', 1],
  ['TD640B', 1],
])('a %s isn’t awaited for ever when the phone gives only %i answers to “start Bluetooth”', async (kind, answered) => {
  const { pillowBleApi } = world.kit.page
  const start = pillowBleApi.initBle
  let answers = 0
  // Swallows exactly one call, without any answer, and passes on the others. With `answered` 1 the
  // first call is answered, the second is lost and the third works again, so the first `connect`
  // fails and the next one succeeds.
  pillowBleApi.initBle = (...given) => answers++ === answered || start(...given)
  const device = deviceOf(kind)
  expect(await connect(device)).toBe(false)
  expect(await connect(device)).toBe(true)
})
