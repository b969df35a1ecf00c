/*
 * Runs the Bluetooth set-up in a simulated world of phone, servers and devices, from the first
 * advertisement to the outcome. A test unpacks a device, sometimes with a fault or another
 * network, and passes it to the helper, which meets the device, sends the Wi-Fi settings and moves
 * the clock until the attempt has an outcome. Comparing what the kit holds before and after shows
 * whether connections were released.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { Device } from '../../../sim/devices/device'
import type { Fault } from '../../../sim/faults'
import type { Kind } from '../../../sim/models'
import type { World } from '../../../sim/world'
import { openWorld, pass, signIn } from '../../../tests/world'
import { MS_PER_SECOND } from '../../platform/time/units'
import type { WifiFailure } from './wifiSetup'

/** A user without devices. */
const NOAH = 1005
const home = { ssid: 'Home', password: 'goodnight' }
const bytes = (name: string) => Array.from(new TextEncoder().encode(name))

let world: World

beforeEach(async () => {
  // Must come before the app's code is imported: later imports then get fresh modules and no state
  // from the previous test. A static import above would keep the old instance, so the helper
  // imports inside its body.
  vi.resetModules()
  world = openWorld('2024-03-08T21:00:00')
  const root = await signIn(world, NOAH)
  root.bleEnable = true
  for (const kind of [38, 44, 53, 58]) await (await import('./onboarding')).onboardingOf(kind)
})

/** Adds a device and connects it to the Wi-Fi. */
async function setUp(device: Device, network = home) {
  const { Attempt } = await import('../attempt')
  const { addNearbyDevice } = await import('./addNearbyDevice')
  const { readNewDevice } = await import('./newDevice')
  const { onboardingOf } = await import('./onboarding')
  const attempt = new Attempt()
  const found = device.radio.advertise()
  if (!found) throw new Error(`${device.name} is not on the air`)
  // The meeting has its own attempt, which ends before the set-up starts. The connection must
  // outlive it, because configuring goes on over the same link.
  const meeting = new Attempt()
  let wifi: ReturnType<NonNullable<Awaited<ReturnType<typeof onboardingOf>>['setUp']>> | undefined
  addNearbyDevice(meeting, readNewDevice(found), () => {}).then(async (met) => {
    meeting.end()
    const { setUp } = await onboardingOf(device.deviceType)
    wifi = met.ok ? setUp?.(met.data.device) : undefined
  })
  // Lets the meeting finish, so that `wifi` is assigned and the links counted next are those it
  // left open.
  await pass(3 * MS_PER_SECOND)
  const links = world.kit.held().links
  attempt.limit(wifi?.timeout ?? 0)
  // Not awaited, as its waits only pass while the loop below moves the clock.
  wifi
    ?.configure(attempt, { ...network, ssidRaw: bytes(network.ssid) })
    .then((found) => wifi?.waitUntilJoined(attempt, found))
    .then(() => attempt.succeed())
  // Counts whole seconds from the start of configuring, without the three above: an end after 33.2
  // seconds counts as 34.
  let seconds = 0
  for (; !attempt.shown.outcome && seconds < 300; seconds++) await pass(MS_PER_SECOND)
  return { shown: attempt.shown, links, seconds }
}

test.each<Kind>(['R600', 'R645W', 'K650TVS3', 'FJR350', 'QL461E'])(
  'a new %s is set up over the connection that found it, and goes online',
  async (kind) => {
    const before = world.kit.held()
    const device = world.devices.unpack(kind)
    const { shown, links } = await setUp(device)
    expect([links, shown.outcome, device.online]).toEqual([1, 'succeeded', true])
    expect(world.kit.held()).toEqual(before)
  },
)

test.each(['Zuhause bei Müllers', 'the "best" one', '"quoted"', '家'])(
  'the network name %s reaches the device unchanged',
  async (ssid) => {
    const device = world.devices.unpack('R600')
    await setUp(device, { ssid, password: ' eight or more ' })
    expect(device.state.wifi.network).toEqual({ ssid, password: ' eight or more ' })
    const [sent] = device.sent.filter(({ operation }) => operation === 'wifiConfig')
    expect(sent.record).toMatchObject({ ssid, ssidRaw: bytes(ssid) })
  },
)

// Status 1 isn't the 2 that means joined, so the last case uses up its checks. The others fail
// while the settings are being sent.
test.each<[what: string, name: string, Fault, WifiFailure]>([
  ['doesn’t accept the server’s address', 'r600BleApi.serverConfig', { refuse: 5 }, 'away'],
  ['doesn’t answer to the network', 'r600BleApi.wifiConfig', { silent: true }, 'away'],
  ['never joins the network', 'r600BleApi.getWifiStatus', { answer: { status: 1 } }, 'notJoined'],
])('if a mattress %s, the set-up fails and the connection is closed', async (_, name, fault, reason) => {
  const before = world.kit.held()
  world.faults.set(name, fault)
  const { shown } = await setUp(world.devices.unpack('R600'))
  expect(shown).toMatchObject({ outcome: 'failed', reason })
  expect(world.kit.held()).toEqual(before)
})

// A mattress is asked ten times with nine pauses of two seconds, which makes 18 of its 34 seconds.
test.each<[Kind, WifiFailure, seconds: number]>([
  ['R600', 'notJoined', 34],
  ['K650TVS3', 'offline', 41],
  ['TD650W', 'offline', 76],
  ['FJR350', 'offline', 136],
])('with a wrong password the set-up of a %s fails with %s, after %i seconds', async (kind, reason, seconds) => {
  const outcome = await setUp(world.devices.unpack(kind), { ...home, password: 'good morning' })
  expect(outcome).toMatchObject({ shown: { reason }, seconds })
})

// A device that has reported joining passes even if the device server can't confirm it. Without
// such a report, that server's word decides.
test.each<[Kind, outcome: string]>([
  ['R600', 'succeeded'],
  ['K650TVS3', 'failed'],
])('if the device server doesn’t know a %s, the set-up has %s: some kinds report themselves', async (kind, end) => {
  world.faults.set('socketClientApi2.getIP', { refuse: 1 })
  const before = world.kit.held()
  const { shown } = await setUp(world.devices.unpack(kind))
  expect(shown.outcome).toBe(end)
  expect(world.kit.held()).toEqual(before)
})
