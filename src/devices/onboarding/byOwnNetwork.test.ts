/*
 * Sets up lamps through the network they open themselves, with a simulated phone that has to join
 * it and then find its way back. The helper runs both halves of the set-up, sending the settings
 * and waiting for the device, and returns the outcome with the record read from the device. The
 * tests vary the kind, the faults, the password and the way the phone returns.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { Fault } from '../../../sim/faults'
import type { Kind } from '../../../sim/models'
import type { World } from '../../../sim/world'
import { openWorld, pass, signIn } from '../../../tests/world'
import { MS_PER_MINUTE } from '../../platform/time/units'
import type { WifiFailure } from './wifiSetup'

/** A user without devices. */
const NOAH = 1005

let world: World

beforeEach(async () => {
  vi.resetModules()
  world = openWorld('2024-03-08T21:00:00')
  await signIn(world, NOAH)
})

async function setUp(kind: Kind, password = 'goodnight') {
  const device = world.devices.unpack(kind)
  const { Attempt } = await import('../attempt')
  const { onboardingOf } = await import('./onboarding')
  const { ownNetwork } = await onboardingOf(device.deviceType)
  const before = world.kit.held()
  // The phone must be in the device's network before configuring starts, since the socket is
  // opened to an address inside it.
  world.phone.join(device.ownNetwork?.ssid ?? '')
  const attempt = new Attempt()
  attempt.limit(2 * MS_PER_MINUTE)
  const reported = ownNetwork?.configure(attempt, { ssid: 'Home', password })
  let known: Awaited<typeof reported>
  reported
    ?.then((device) => {
      // Kept for comparison: only the kind was passed in, so the id, name, version and address
      // must come from the device.
      known = device
      return ownNetwork?.waitUntilJoined(attempt, device)
    })
    .then(() => attempt.succeed())
  // Once the settings are sent, the phone has 50 seconds to return and the device 100 to come
  // online. These 150 fit into the 180 here.
  await pass(3 * MS_PER_MINUTE)
  expect(world.kit.held()).toEqual(before)
  return { device, shown: attempt.shown, known }
}

test.each<Kind>(['QL461', 'QL461A', 'QL461E', 'QL471A', 'K650TVS2'])(
  'a %s gets the Wi-Fi settings in its own network, and the phone returns to the home network',
  async (kind) => {
    const { device, shown, known } = await setUp(kind)
    const { deviceId, deviceName, deviceType, deviceMac, version } = device.state
    expect(known).toMatchObject({ deviceId, deviceName, deviceType, deviceVersion: version, macAddr: deviceMac })
    expect([shown.outcome, device.online, world.phone.memory.wifi]).toEqual(['succeeded', true, 'Home'])
  },
)

test.each<[name: string, Fault, WifiFailure]>([
  ['qL461TcpApi.getDeviceInfo', { refuse: 1 }, 'away'],
  ['qL461TcpApi.getDeviceMAC', { silent: true }, 'away'],
  ['qL461TcpApi.setServerAddress', { refuse: 1 }, 'away'],
  ['qL461TcpApi.wifiConfig', { refuse: 1 }, 'away'],
])('if %s fails, the set-up of a lamp fails', async (name, fault, reason) => {
  world.faults.set(name, fault)
  const { shown } = await setUp('QL461A')
  expect(shown).toMatchObject({ outcome: 'failed', reason })
})

// The lamp accepts a wrong password without complaint, so configuring succeeds. Only the limit
// that starts after the phone's return reveals the failure.
test('if the phone is back in the home network but the lamp isn’t online, the lamp has not joined', async () => {
  const { shown } = await setUp('QL461A', 'good morning')
  expect(shown).toMatchObject({ outcome: 'failed', reason: 'notJoined' })
})

test('if the phone doesn’t return to the home network, that is the reported reason', async () => {
  world.phone.staysAway = true
  const { shown } = await setUp('QL461A')
  expect(shown).toMatchObject({ outcome: 'failed', reason: 'phoneAway' })
})

test('a phone that is on mobile data afterwards can also see that the lamp is online', async () => {
  world.phone.staysAway = true
  world.phone.onChange(({ network }) => {
    // Reacts to network 0 only, so its own change to 1 doesn't schedule another. Five seconds lie
    // well within the 50 that the phone has.
    if (network === 0) world.clock.setTimeout(() => world.phone.change({ network: 1 }), 5000)
  })
  const { shown } = await setUp('QL461A')
  expect(shown.outcome).toBe('succeeded')
})
