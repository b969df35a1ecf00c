/*
 * Runs the home Wi-Fi form against a simulated phone and checks what `take` hands on for a device.
 * An effect scope stands in for the screen, and a new world and scope for each test keep saved
 * passwords and joined networks apart. `fill` creates the form and types a password; the tests
 * then change the phone or the form and look at the result of `take` together with what the form
 * shows.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import { type EffectScope, effectScope } from 'vue'
import type { World } from '../../sim/world'
import { openWorld, pass } from '../../tests/world'
import { useHomeNetwork } from './useHomeNetwork'

const bytes = (name: string) => Array.from(new TextEncoder().encode(name))

let world: World
let screen: EffectScope

/** The form with a typed password. */
async function fill(password = 'goodnight') {
  const wifi = screen.run(useHomeNetwork) as ReturnType<typeof useHomeNetwork>
  // The saved password is read asynchronously. Typing waits for it, since `remember` is ticked by
  // itself only while the password field is still empty.
  await pass(100)
  wifi.form.password = password
  return wifi
}

beforeEach(() => {
  world = openWorld('2024-03-08T21:00:00')
  screen = effectScope()
})
afterEach(() => screen.stop())

// `QL` alone passes, though names of device networks further down begin with the same letters.
test.each(['Home', 'the "best" one', 'QL'])('a device gets the network %s, which the phone uses', async (ssid) => {
  world.phone.join(ssid)
  expect((await fill()).take()).toEqual({ ssid, ssidRaw: bytes(ssid), password: 'goodnight' })
})

test('name, bytes and password are those of the network that the form shows', async () => {
  const wifi = await fill()
  // Another name than the last one clears the typed password. As the network is now chosen by
  // hand, `take` doesn't go back to the one that the phone uses.
  wifi.choose({ ssid: 'Guests', ssidRaw: bytes('Guests') })
  expect(wifi.form.password).toBe('')
  wifi.form.password = 'welcome1'
  expect(wifi.take()).toEqual({ ssid: 'Guests', ssidRaw: bytes('Guests'), password: 'welcome1' })
})

test('a saved password is used for the next device, but never shown', async () => {
  const first = await fill()
  first.form.remember = true
  first.take()
  const next = await fill('')
  expect([next.isKept.value, next.isComplete.value, next.form]).toEqual([true, true, { password: '', remember: true }])
  expect(next.take()?.password).toBe('goodnight')
  // Typed text goes before the saved password, even if it is too short: four characters are fewer
  // than the required eight, although the saved `goodnight` would do.
  next.form.password = 'good'
  expect(next.isComplete.value).toBe(false)
  next.form.password = 'good morning'
  expect(next.take()?.password).toBe('good morning')
  next.form.remember = false
  next.take()
  await pass(100)
  expect(world.phone.memory.secure).toEqual({})
})

test('after a change of the network the form shows the new one before it is used', async () => {
  const wifi = await fill()
  // The form isn't told of this change. `take` itself looks again, finds another name than it
  // showed, and returns nothing, so that the old password never goes with the new network.
  world.phone.join('Guests')
  expect(wifi.take()).toBeUndefined()
  expect([wifi.network.value?.ssid, wifi.form.password]).toEqual(['Guests', ''])
  world.phone.change({ network: 0 })
  expect(wifi.take()).toBeUndefined()
})

test('a typed password stays while the phone has no network for some seconds, and goes with another network', async () => {
  const wifi = await fill()
  const unlock = async (ssid: string) => {
    world.phone.background()
    world.phone.change({ network: 0 })
    world.phone.foreground()
    // After the return the form looks every 1500 ms: at 1500, 3000 and 4500 there is no network.
    // The next look at 6000 falls into the 2000 ms waited below, and finds the new one without any
    // event.
    await pass(5000)
    expect(wifi.network.value).toBeUndefined()
    // The page doesn't hear of it.
    world.phone.switches.network = 2
    world.phone.memory.wifi = ssid
    await pass(2000)
    return [wifi.network.value?.ssid, wifi.form.password]
  }
  expect(await unlock('Home')).toEqual(['Home', 'goodnight'])
  expect(await unlock('Guests')).toEqual(['Guests', ''])
})

// Upper and lower case make no difference. The phone has joined the network and the form shows it,
// so it is the name alone that makes `take` return nothing.
test.each([
  'QL461-1A2B',
  'ql471a-1a2b',
  'Norvel K650TVS 1A2B',
  'NorvEl K650TVS 1A2B',
  'Hi- Kelvanor-NorvEl-00001A2B',
  'Hi- Pelmo-K650TVS-00001A2B',
  'Hi- Tallortech-NorvEl-00001A2B',
])('the network %s of a device is not accepted as a home network', async (ssid) => {
  world.phone.join(ssid)
  expect((await fill()).take()).toBeUndefined()
})
