import { beforeEach, expect, test, vi } from 'vitest'
import type { Device } from '../../../sim/devices/device'
import type { Fault } from '../../../sim/faults'
import type { Kind } from '../../../sim/models'
import type { World } from '../../../sim/world'
import { openWorld, pass, signIn } from '../../../tests/world'
import type { WifiFailure } from './wifiSetup'

const SECOND = 1000
/** Owns nothing yet. */
const NOAH = 1005
const home = { ssid: 'Home', password: 'goodnight' }
const bytes = (name: string) => Array.from(new TextEncoder().encode(name))

let world: World

beforeEach(async () => {
  vi.resetModules()
  world = openWorld('2024-03-08T21:00:00')
  const root = await signIn(world, NOAH)
  root.bleEnable = true
  for (const kind of [38, 44, 53, 58]) await (await import('./onboarding')).onboardingOf(kind)
})

/** From the search to the device server. */
async function setUp(device: Device, network = home) {
  const { Attempt } = await import('../attempt')
  const { bringHome } = await import('./bringHome')
  const { readNewDevice } = await import('./newDevice')
  const { onboardingOf } = await import('./onboarding')
  const attempt = new Attempt()
  const found = device.radio.advertise()
  if (!found) throw new Error(`${device.name} is not on the air`)
  const meeting = new Attempt()
  let road: ReturnType<NonNullable<Awaited<ReturnType<typeof onboardingOf>>['setUp']>> | undefined
  bringHome(meeting, readNewDevice(found), () => {}).then(async (met) => {
    meeting.end()
    const { setUp } = await onboardingOf(device.deviceType)
    road = met.ok ? setUp?.(met.data.device) : undefined
  })
  await pass(3 * SECOND)
  const links = world.kit.held().links
  attempt.limit(road?.patience ?? 0)
  road
    ?.tell(attempt, { ...network, ssidRaw: bytes(network.ssid) })
    .then((told) => road?.arrive(attempt, told))
    .then(() => attempt.succeed())
  let seconds = 0
  for (; !attempt.shown.outcome && seconds < 300; seconds++) await pass(SECOND)
  return { shown: attempt.shown, links, seconds }
}

test.each<Kind>(['R600', 'R645W', 'K650TVS3', 'FJR350', 'QL461E'])(
  'a new %s goes on with the link of the search, and comes online',
  async (kind) => {
    const before = world.kit.held()
    const device = world.devices.unpack(kind)
    const { shown, links } = await setUp(device)
    expect([links, shown.outcome, device.online]).toEqual([1, 'succeeded', true])
    expect(world.kit.held()).toEqual(before)
  },
)

test.each(['Zuhause bei Müllers', 'the "best" one', '"quoted"', '家'])(
  'a network called %s reaches the device letter by letter',
  async (ssid) => {
    const device = world.devices.unpack('R600')
    await setUp(device, { ssid, password: ' eight or more ' })
    expect(device.state.wifi.network).toEqual({ ssid, password: ' eight or more ' })
    const [sent] = device.sent.filter(({ operation }) => operation === 'wifiConfig')
    expect(sent.record).toMatchObject({ ssid, ssidRaw: bytes(ssid) })
  },
)

test.each<[what: string, name: string, Fault, WifiFailure]>([
  ['is not told the server', 'r600BleApi.serverConfig', { refuse: 5 }, 'away'],
  ['is not told the network', 'r600BleApi.wifiConfig', { silent: true }, 'away'],
  ['never joins', 'r600BleApi.getWifiStatus', { answer: { status: 1 } }, 'notJoined'],
])('a mattress that %s has not come home, and leaves no link', async (_, name, fault, reason) => {
  const before = world.kit.held()
  world.faults.set(name, fault)
  const { shown } = await setUp(world.devices.unpack('R600'))
  expect(shown).toMatchObject({ outcome: 'failed', reason })
  expect(world.kit.held()).toEqual(before)
})

test.each<[Kind, WifiFailure, seconds: number]>([
  ['R600', 'notJoined', 34],
  ['K650TVS3', 'offline', 41],
  ['TD650W', 'offline', 76],
  ['FJR350', 'offline', 136],
])('with a wrong password a %s has failed, and nobody waits longer than it may need', async (kind, reason, seconds) => {
  const outcome = await setUp(world.devices.unpack(kind), { ...home, password: 'good morning' })
  expect(outcome).toMatchObject({ shown: { reason }, seconds })
})

test.each<[Kind, outcome: string]>([
  ['R600', 'succeeded'],
  ['K650TVS3', 'failed'],
])('a %s that the device server doesn’t hear of has %s: some can say themselves where they are', async (kind, end) => {
  world.faults.set('socketClientApi2.getIP', { refuse: 1 })
  const before = world.kit.held()
  const { shown } = await setUp(world.devices.unpack(kind))
  expect(shown.outcome).toBe(end)
  expect(world.kit.held()).toEqual(before)
})
