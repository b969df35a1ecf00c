/*
 * Checks that a locked phone holds back the page's timers for an hour, and that they run once it
 * is in the foreground again. The bed's movement reaches the page only in the case where messages
 * still get through.
 */
import { expect, test } from 'vitest'
import { deviceOf, openApp } from '../../tests/nearby'
import { openWorld, pass, passHours, soon } from '../../tests/world'
import type { Bed } from '../devices/monitors/bed'

const device = deviceOf('FJR350')

test.each([
  ['and hears nothing', true],
  ['but hears the devices', false],
])('while the phone is locked its page stands still, %s', async (_, loses) => {
  const world = openWorld()
  const { phone, devices } = world
  await openApp(world, world.server.accounts.named('omar@example.com')?.userId)
  const seen: string[] = []
  const { controlsOf, loadFamilies } = await import('../../src/devices/capabilities/controlsOf')
  await loadFamilies([device])
  const { bed, link } = controlsOf(device) ?? {}
  await soon(link?.connect() as Promise<boolean>)
  setTimeout(() => seen.push('timer'), 1000)
  const cancelled = setTimeout(() => seen.push('cancelled'), 1000)
  phone.lock(loses)
  devices.find<Bed>(device.deviceName).motors.move('back', 10)
  await passHours(1)
  expect([bed?.state?.back, seen]).toEqual([loses ? 0 : 10, []])
  // This timer is cancelled after its second has passed but before the phone is unlocked, so a
  // held timer must still be cancellable.
  clearTimeout(cancelled)
  phone.foreground()
  await pass(10)
  expect(seen).toEqual(['timer'])
})
