/*
 * Runs the Bluetooth monitors against a simulated world with a phone and a twin of each device.
 * Every test starts with a new world and a newly opened app. It connects one or two monitors,
 * changes the twin, the phone or the answers in `world.faults`, lets time go by with `pass`, and
 * then checks what the controls show.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { Kind } from '../../../../sim/models'
import type { World } from '../../../../sim/world'
import { connect, deviceOf, openApp, twinOf } from '../../../../tests/nearby'
import { openWorld, pass } from '../../../../tests/world'
import type { Reading } from '../../../store/reading'

let world: World
let root: Awaited<ReturnType<typeof openApp>>

beforeEach(async () => {
  world = openWorld('2024-03-08T21:00:00')
  root = await openApp(world)
})

test.each<Kind>(['W318T', 'W319T', 'W319T_MATTRESS', 'W672M', 'KM350', 'W540A', 'K650T2'])(
  '%s has live rates and a battery level',
  async (kind) => {
    const monitor = deviceOf(kind)
    const connected = await connect(monitor)
    expect(connected.link.state).toBe('connected')
    const heard: Reading[] = []
    // Both undo functions are kept, because the end of the test checks that the twin stops its
    // live readings once nobody follows them.
    const stops = [connected.followLive(0, (reading) => heard.push(reading)), connected.followBattery?.()]
    twinOf(world, monitor).move('asleep')
    await pass(12_000)
    expect(heard.at(-1)).toMatchObject({ heartRate: expect.any(Number), status: 0 })
    expect(connected.battery?.value).toEqual({ status: 0, battery: 100 })
    for (const stop of stops) stop?.()
    await pass(3000)
    expect(twinOf(world, monitor).live[0].running()).toBe(false)
  },
)

test('a failed request for the battery is repeated, but only while a screen shows it', async () => {
  const connected = await connect(deviceOf('W540A'))
  const questions = () => world.faults.messages.get('w540aBleApi.getBattery')?.times ?? 0
  world.faults.set('w540aBleApi.getBattery', { refuse: -1 })
  const stop = connected.followBattery?.()
  // Each request is four questions within 1.5 seconds.
  await pass(3000)
  // One request accounts for at most four questions, so a fifth proves that the request itself was
  // repeated.
  expect(questions()).toBeGreaterThan(4)
  // `null` stands for a failed request; before the first outcome the value is `undefined`.
  expect(connected.battery?.value).toBeNull()
  world.faults.clear()
  await pass(20_000)
  expect(connected.battery?.value?.battery).toBe(100)
  stop?.()
  world.faults.set('w540aBleApi.getBattery', { refuse: -1 })
  // Follows and stops at once. Questions already under way may still go out in the next 3 seconds,
  // so the count is taken after them and must then stay the same for a minute.
  connected.followBattery?.()()
  await pass(3000)
  const before = questions()
  await pass(60_000)
  expect(questions()).toBe(before)
})

test.each<Kind>(['W318T', 'KM350', 'TULME2T'])('%s pushes a change of its battery level', async (kind) => {
  const connected = await connect(deviceOf(kind))
  connected.followBattery?.()
  await pass(1000)
  twinOf(world, deviceOf(kind)).charge(20)
  // No time passes between the change and this check, so the level can't come from a repeated
  // question: it has to be pushed.
  expect(connected.battery?.value).toEqual({ status: 0, battery: 20 })
})

/** Makes it the main monitor. */
async function sleepOn(kind: Kind) {
  const { roleEntry, storeScene } = await import('../../scene/roles')
  root.deviceList = [deviceOf(kind)]
  storeScene({ sceneBase: { sceneId: 100, devices: [roleEntry(deviceOf(kind), 'monitor')] } })
}

// `followLive` isn't called here, so the report of sleep can't depend on a screen that shows live
// readings.
test.each<Kind>(['W318T', 'KM350', 'TULME'])('%s reports sleep, whatever screen is open', async (kind) => {
  await connect(deviceOf(kind))
  await sleepOn(kind)
  const asleep = vi.fn()
  const { onAsleep } = await import('../../music/asleep')
  onAsleep(asleep)
  twinOf(world, deviceOf(kind)).move('asleep')
  await pass(1000)
  expect(asleep).toHaveBeenCalledOnce()
})

test('sleep is only reported once, so that music can be started again at night', async () => {
  const connected = await connect(deviceOf('W540A'))
  await sleepOn('W540A')
  const asleep = vi.fn()
  const { onAsleep } = await import('../../music/asleep')
  onAsleep(asleep)
  // With live readings followed for a whole minute of sleep, there are many occasions to report it
  // again.
  connected.followLive(0, () => {})
  twinOf(world, deviceOf('W540A')).move('asleep')
  await pass(60_000)
  expect(asleep).toHaveBeenCalledOnce()
})

// An answer without `status` counts as a running recording. With `status` 0 the result is 0, even
// though the answer still has a timestamp.
test.each([
  [{ status: 1, timestamp: 1_709_900_000 }, 1_709_900_000],
  [{ timestamp: 1_709_900_000 }, 1_709_900_000],
  [{ status: 0, timestamp: 1_709_900_000 }, 0],
])('a pillow’s answer of %o means a recording since %i', async (answer, since) => {
  const connected = await connect(deviceOf('W540A'))
  world.faults.set('w540aBleApi.getCollectStatus', { answer })
  const reported = connected.recordingSince(0)
  await pass(1000)
  expect(await reported).toBe(since)
})

/**
 * The simulated phone and the app's store each hold this state, so both have to change together.
 */
function switchBluetooth(bluetooth: boolean) {
  world.phone.change({ bluetooth })
  root.bleEnable = bluetooth
}

test.each([100, 3000, 5000])(
  'while Bluetooth is off for %i ms the state says so, and afterwards the pillow reconnects',
  async (time) => {
    const connected = await connect(deviceOf('W318T'))
    switchBluetooth(false)
    await pass(time)
    expect(connected.link.state).toBe('bluetoothOff')
    switchBluetooth(true)
    await pass(200)
    // The user switches it off and on once more.
    switchBluetooth(false)
    // The second interruption comes only 200 ms after Bluetooth is back, when the reconnection may
    // still be under way.
    await pass(200)
    switchBluetooth(true)
    await pass(12_000)
    expect(connected.link.state).toBe('connected')
  },
)

test('a second pillow of the family replaces the first, and the end of the first link doesn’t disturb it', async () => {
  const [one, other] = [deviceOf('W318T'), deviceOf('W319T')]
  const both = [await connect(one), await connect(other)]
  const states = () => both.map(({ link }) => link.state)
  // Connecting the second pillow has already taken the first offline. After Bluetooth returns,
  // only the second may reconnect.
  expect(states()).toEqual(['offline', 'connected'])
  switchBluetooth(false)
  await pass(1000)
  switchBluetooth(true)
  await pass(20_000)
  expect(states()).toEqual(['offline', 'connected'])
  both[0].link.end()
  await pass(1000)
  expect(both[1].link.state).toBe('connected')
  // The remaining link must still notice that its own pillow is gone, so it hasn't merely kept an
  // old state.
  twinOf(world, other).carry(false)
  await pass(1000)
  expect(both[1].link.state).toBe('offline')
})

test.each([100, 600, 900])(
  'if another pillow replaces one that is connecting after %i ms, the call fails, and the next call succeeds',
  async (time) => {
    const [one, other] = [await connect(deviceOf('W318T')), await connect(deviceOf('W319T'))]
    const answers: boolean[] = []
    // Deliberately not awaited, so that the other pillow can cut in after `time`. The first answer
    // must be `false`; the call that follows it takes the connection back, which leaves the other
    // pillow offline.
    one.link.connect().then(async (up) => answers.push(up, await one.link.connect()))
    await pass(time)
    other.link.connect()
    await pass(30_000)
    expect(answers).toEqual([false, true])
    expect([one.link.state, other.link.state]).toEqual(['connected', 'offline'])
  },
)
