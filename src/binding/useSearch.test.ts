/*
 * Runs the user's search for devices in simulated surroundings, with an effect scope as its
 * screen. The search is imported inside each test, after the world and the app are open, and in
 * the first one also after the address names the phone's system. One test covers the return from
 * the background, the other a Bluetooth start that fails before the search begins.
 */
import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import type { Fault } from '../../sim/faults'
import { openApp } from '../../tests/nearby'
import { openWorld, pass } from '../../tests/world'

// On return an iPhone's search empties its list and starts again, so only the near device is left.
// Android's search has gone on, and keeps both entries.
test.each([
  ['IOS', 1],
  ['Android', 2],
])(
  'on %s a user who returns to the list of found devices sees %i of the two that were near before',
  async (system, left) => {
    history.replaceState(null, '', `?system=${system}&systemVersion=14`)
    const world = openWorld()
    for (const device of world.devices.all) device.carry(false)
    const [near, gone] = [world.devices.unpack('K650T2'), world.devices.unpack('W540A')]
    await openApp(world)
    const { useSearch } = await import('./useSearch')
    const screen = effectScope()
    const search = screen.run(() =>
      useSearch({ fits: ({ address }) => Boolean(address), listsNetworks: true, onNothingFound: vi.fn() }),
    )
    const found = () => search?.found.value.map(({ deviceName }) => deviceName)
    await pass(5000)
    expect(found()).toHaveLength(2)

    world.phone.background()
    gone.carry(false)
    // The search is still running after this hour: its timeout only ends a search that has found
    // nothing.
    await pass(3_600_000)
    world.phone.foreground()
    await pass(5000)
    expect(found()).toHaveLength(left)
    expect(found()).toContain(near.state.deviceName)
    screen.stop()
  },
)

test.each<Fault>([{ refuse: -1 }, { silent: true }])(
  'if Bluetooth doesn’t start while the app looks for a monitor (%j), the user’s search still finds new devices',
  async (fault) => {
    const world = openWorld()
    const clock = world.devices.unpack('TD640B')
    await openApp(world)
    world.faults.set('pillowBleApi.initBle', fault, 1)
    const { findNearby } = await import('../devices/links/search')
    // Not awaited: this search only has to meet the fault before the user's own begins a second
    // later.
    findNearby(() => false, 10_000, new AbortController().signal)
    await pass(1000)
    const { useSearch } = await import('./useSearch')
    const screen = effectScope()
    // Lets in the unpacked clock alone, so that other devices in range can't change the count.
    const fits = ({ deviceName }: { deviceName: string }) => deviceName === clock.state.deviceName
    const search = screen.run(() => useSearch({ fits, listsNetworks: true, onNothingFound: vi.fn() }))
    await pass(5000)
    expect(search?.found.value).toHaveLength(1)
    screen.stop()
  },
)
