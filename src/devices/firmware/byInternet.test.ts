/*
 * Runs firmware upgrades over the device server against a simulated world with a simulated clock.
 * Before each test the modules are loaded afresh, a user is signed in and `begin` is set, which
 * starts an upgrade to 1.53 and returns its attempt. The tests then let seconds pass, disturb the
 * device, the connection or the phone, and compare the outcome with the version in the app's store
 * and the orders that the device received.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { Fault } from '../../../sim/faults'
import type { World } from '../../../sim/world'
import { openWorld, signIn } from '../../../tests/world'
import type { FirmwareUpgradeInfo } from '../../platform/server/deviceRecords'
import { MS_PER_SECOND } from '../../platform/time/units'
import type { Attempt } from '../attempt'

const ANNA = 1001
const mattress = { deviceId: '38000001', deviceType: 38, deviceName: 'R600000000038' }
const newPad = { deviceId: '89000001', deviceType: 20489, deviceName: 'KTV3000000089' }
/** Devices that `beforeEach` binds to Anna's account. */
const more = [
  { deviceId: '52000001', deviceType: 52, deviceName: 'R645W00000052' },
  { deviceId: '37000001', deviceType: 37, deviceName: 'K65TVS00000037' },
]

let world: World
let root: ReturnType<typeof import('../../store/root').useRoot>
let begin: (device?: typeof mattress) => Attempt

/**
 * Takes seconds. The async variant also lets promises settle between timers, which the upgrade
 * needs to get from one step to the next.
 */
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * MS_PER_SECOND)
const bed = () => world.devices.find(mattress.deviceName)
const orders = () => bed().sent.filter(({ operation }) => operation === 'updateFireware')
/**
 * The version that the app has stored, not the one that the simulated device runs.
 */
const versionOf = ({ deviceType }: typeof mattress) => root.getDevice(deviceType)?.deviceVersion

beforeEach(async () => {
  // Must come before the dynamic imports below, so that the attempt, the controls and the store
  // come from the same fresh set of modules.
  vi.resetModules()
  world = openWorld('2024-03-08T12:00:00')
  const { devices } = world.server
  for (const device of more) devices.bind(ANNA, { ...device, deviceVersion: '1.00' })
  root = await signIn(world)
  const { Attempt } = await import('../attempt')
  const { controlsOf, loadFamilies } = await import('../capabilities/controlsOf')
  await loadFamilies([mattress])
  begin = (device = mattress) => {
    const attempt = new Attempt()
    // The upgrade reads nothing but `devVer` from the offer, hence the cast.
    controlsOf(device)?.firmware?.(attempt, { devVer: '1.53' } as FirmwareUpgradeInfo)
    return attempt
  }
})

test.each([mattress, newPad, ...more])(
  '$deviceName downloads its firmware, restarts and reports its new version',
  async (device) => {
    const { shown } = begin(device)
    const percents: number[] = []
    const phases = new Set<string>()
    // One sample per second. The limit of 150 makes an upgrade that never ends fail the test
    // instead of hanging it.
    while (!shown.outcome && percents.length < 150) {
      percents.push(shown.percent)
      phases.add(shown.stage)
      await pass(1)
    }
    // A set keeps the order in which its values first came, so this checks the order of the stages
    // too.
    expect([...phases, shown.outcome]).toEqual(['preparing', 'restarting', 'succeeded'])
    // The percentage may stand still but never fall: 5, 12, 9 would differ from its sorted copy 5,
    // 9, 12.
    expect(percents).toEqual([...percents].sort((one, other) => one - other))
    expect(versionOf(device)).toBe('1.53')
    expect(root.hasNewVersion(device.deviceType)).toBe(false)
  },
)

// `within` is the number of seconds after which the failure must show. A refused login, for
// example, fails once the 30 seconds for coming back are over, so 35 are enough.
test.each<[what: string, within: number, name: string, Fault]>([
  ['the device server is out of reach', 45, 'socketClient.open', { refuse: 1 }],
  ['the login is refused', 35, 'tallorCommonWAN.loginByUser', { refuse: 1 }],
  ['the reports are refused again and again', 50, 'r600TcpApi.attendDeviceNetwork', { refuse: 6 }],
  ['the device refuses the firmware', 45, 'r600TcpApi.updateFireware', { refuse: 5 }],
  ['the device reports nothing', 50, 'r600TcpApi.registerUpdateCallback', { silent: true }],
])('when %s the upgrade has failed', async (_what, within, name, fault) => {
  world.faults.set(name, fault)
  const { shown } = begin()
  await pass(within)
  expect(shown.outcome).toBe('failed')
})

// `at` counts seconds from the start. The same pulled plug interrupts the upgrade at 30, but keeps
// the device from coming back at 62.
test.each<[what: string, at: number, happen: () => void]>([
  ['aborts the upgrade', 20, () => Object.assign(bed().state.firmware, { breaks: true })],
  ['loses its power on the way', 30, () => bed().pullPlug()],
  ['does not come back', 62, () => bed().pullPlug()],
])('a device that %s has not been upgraded', async (_what, at, happen) => {
  const { shown } = begin()
  await pass(at)
  happen()
  await pass(180)
  expect(shown.outcome).toBe('failed')
  expect(versionOf(mattress)).toBe('1.50')
})

test('a monitor stops its live data before it gets the firmware', async () => {
  const { controlsOf } = await import('../capabilities/controlsOf')
  // The test never stops these live data itself, so the upgrade has to do it before its order.
  controlsOf(mattress)?.monitor?.followLive(0, () => {})
  const { shown } = begin()
  await pass(130)
  expect(shown.outcome).toBe('succeeded')
})

test('a device that has just come back online gets the order only after a pause', async () => {
  bed().pullPlug()
  const { shown } = begin()
  await pass(2)
  bed().plugIn()
  // The clock now stands at 39 seconds. The upgrade allows 30 for coming back and then waits 10,
  // so the order is due at about 40: none yet here, one at 41.
  await pass(37)
  expect(orders()).toHaveLength(0)
  await pass(2)
  expect(orders()).toHaveLength(1)
  await pass(100)
  expect(shown.outcome).toBe('succeeded')
})

test('an upgrade goes on after a lost connection', async () => {
  const { shown } = begin()
  await pass(30)
  // Cuts the connection but leaves the device running. The reports must be followed again on the
  // next connection.
  world.devices.server.closeNode(bed())
  await pass(90)
  expect(shown.outcome).toBe('succeeded')
})

test('an upgrade that ended well while the phone was offline is not repeated', async () => {
  const lost = begin()
  await pass(30)
  world.phone.change({ network: 0 })
  await pass(90)
  expect(lost.shown.outcome).toBe('failed')
  world.phone.change({ network: 2 })
  const { shown } = begin()
  await pass(1)
  expect(shown.outcome).toBe('succeeded')
  // The one order is that of the first attempt. The second finds the new version running and
  // succeeds without another.
  expect(orders()).toHaveLength(1)
})

const locks = [10, 45, 3 * 3600].flatMap((seconds) => [true, false].map((loses) => ({ seconds, loses })))
test.each(locks)(
  'an upgrade succeeds in a phone that is locked for $seconds s, loses messages: $loses',
  async (lock) => {
    const { shown } = begin()
    await pass(20)
    world.phone.lock(lock.loses)
    await pass(lock.seconds)
    world.phone.foreground()
    // Short locks are filled up to 110 seconds: 10 leaves 100, and 45 leaves 65. After three hours
    // the difference is negative, so 5 seconds remain for the app to catch up.
    await pass(Math.max(5, 110 - lock.seconds))
    expect([shown.outcome, versionOf(mattress)]).toEqual(['succeeded', '1.53'])
  },
)

test('an attempt that ends before the order leaves nothing behind', async () => {
  const held = []
  for (let visit = 0; visit < 2; visit++) {
    const attempt = begin()
    // Still within the 10 seconds that the upgrade waits before its order.
    await pass(8)
    attempt.end()
    await pass(60)
    held.push(world.kit.held())
  }
  // Compares two visits rather than expecting nothing, as the first may leave something that is
  // kept for good. What matters is that the second adds nothing.
  expect(held[1]).toEqual(held[0])
  expect(orders()).toHaveLength(0)
})
