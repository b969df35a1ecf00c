import { beforeEach, expect, test, vi } from 'vitest'
import type { Fault } from '../../../sim/faults'
import type { Kind } from '../../../sim/models'
import type { World } from '../../../sim/world'
import { openWorld, pass, signIn } from '../../../tests/world'
import type { WifiFailure } from './wifiSetup'

const MINUTE = 60_000
/** Owns nothing yet. */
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
  world.phone.join(device.ownNetwork?.ssid ?? '')
  const attempt = new Attempt()
  attempt.limit(2 * MINUTE)
  const told = ownNetwork?.tell(attempt, { ssid: 'Home', password })
  let known: Awaited<typeof told>
  told
    ?.then((device) => {
      known = device
      return ownNetwork?.arrive(attempt, device)
    })
    .then(() => attempt.succeed())
  await pass(3 * MINUTE)
  expect(world.kit.held()).toEqual(before)
  return { device, shown: attempt.shown, known }
}

test.each<Kind>(['QL461', 'QL461A', 'QL461E', 'QL471A', 'K650TVS2'])(
  'a %s hears in its own network where its home is, and the phone comes back',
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
])('when %s fails the lamp has not come home', async (name, fault, reason) => {
  world.faults.set(name, fault)
  const { shown } = await setUp('QL461A')
  expect(shown).toMatchObject({ outcome: 'failed', reason })
})

test('a lamp that stays away while the phone is back at home has not got into the Wi-Fi', async () => {
  const { shown } = await setUp('QL461A', 'good morning')
  expect(shown).toMatchObject({ outcome: 'failed', reason: 'notJoined' })
})

test('a phone that does not come back is said to be the reason', async () => {
  world.phone.staysAway = true
  const { shown } = await setUp('QL461A')
  expect(shown).toMatchObject({ outcome: 'failed', reason: 'phoneAway' })
})
