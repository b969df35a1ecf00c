import { afterEach, beforeEach, expect, test } from 'vitest'
import { type EffectScope, effectScope } from 'vue'
import type { World } from '../../sim/world'
import { openWorld, pass } from '../../tests/world'
import { useHomeNetwork } from './useHomeNetwork'

const bytes = (name: string) => Array.from(new TextEncoder().encode(name))

let world: World
let screen: EffectScope

/** The form, with what a user has typed. */
async function fill(password = 'goodnight') {
  const wifi = screen.run(useHomeNetwork) as ReturnType<typeof useHomeNetwork>
  await pass(100)
  wifi.form.password = password
  return wifi
}

beforeEach(() => {
  world = openWorld('2024-03-08T21:00:00')
  screen = effectScope()
})
afterEach(() => screen.stop())

test.each(['Home', 'the "best" one', 'QL'])('a device is told of the network %s that the phone is in', async (ssid) => {
  world.phone.join(ssid)
  expect((await fill()).take()).toEqual({ ssid, ssidRaw: bytes(ssid), password: 'goodnight' })
})

test('name, letters and password belong to the network that the form shows', async () => {
  const wifi = await fill()
  wifi.choose({ ssid: 'Guests', ssidRaw: bytes('Guests') })
  expect(wifi.form.password).toBe('')
  wifi.form.password = 'welcome1'
  expect(wifi.take()).toEqual({ ssid: 'Guests', ssidRaw: bytes('Guests'), password: 'welcome1' })
})

test('a password that the phone has kept serves the next device, and can be read by nobody', async () => {
  const first = await fill()
  first.form.remember = true
  first.take()
  const next = await fill('')
  expect([next.isKept.value, next.isComplete.value, next.form]).toEqual([true, true, { password: '', remember: true }])
  expect(next.take()?.password).toBe('goodnight')
  next.form.password = 'good'
  expect(next.isComplete.value).toBe(false)
  next.form.password = 'good morning'
  expect(next.take()?.password).toBe('good morning')
  next.form.remember = false
  next.take()
  await pass(100)
  expect(world.phone.memory.secure).toEqual({})
})

test('who has changed networks sees the new one first', async () => {
  const wifi = await fill()
  world.phone.join('Guests')
  expect(wifi.take()).toBeUndefined()
  expect([wifi.network.value?.ssid, wifi.form.password]).toEqual(['Guests', ''])
  world.phone.change({ network: 0 })
  expect(wifi.take()).toBeUndefined()
})

test.each([
  'QL461-1A2B',
  'ql471a-1a2b',
  'Norvel K650TVS 1A2B',
  'NorvEl K650TVS 1A2B',
  'Hi- Kelvanor-NorvEl-00001A2B',
  'Hi- Pelmo-K650TVS-00001A2B',
  'Hi- Tallortech-NorvEl-00001A2B',
])('nobody is sent into %s, which a device has opened', async (ssid) => {
  world.phone.join(ssid)
  expect((await fill()).take()).toBeUndefined()
})
