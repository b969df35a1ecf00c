import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Keeper } from '../../../../sim/devices/monitors/keeper'
import type { Fault } from '../../../../sim/faults'
import { identityOf, type Kind } from '../../../../sim/models'
import type { World } from '../../../../sim/world'
import { openWorld, pass, signIn, soon } from '../../../../tests/world'
import type { BoundDevice } from '../../kinds/boundDevice'
import type { MonitorRoad, Reading } from '../monitorRoad'

const HOUR = 3_600_000
const DAY = 24 * HOUR

let world: World
/** What has come to the server, as "device start". */
let arrived: string[]

const device = (kind: Kind): BoundDevice => {
  const { deviceId, deviceName, deviceType, deviceMac } = identityOf(kind)
  return { deviceId, deviceName, deviceType, macAddr: deviceMac }
}
const twin = ({ deviceName }: BoundDevice) => world.devices.find<Keeper>(deviceName)

async function connect(monitor: BoundDevice) {
  const { controlsOf, loadFamilies } = await import('../controls')
  await loadFamilies([monitor])
  const road = controlsOf(monitor)?.monitor as MonitorRoad
  road.link.connect()
  await pass(5000)
  return road
}

async function bring(road: MonitorRoad) {
  const { Attempt } = await import('../../attempt')
  return soon(road.bringNights(new Attempt(), 0), 5 * 60_000)
}

beforeEach(async () => {
  vi.resetModules()
  world = openWorld('2024-03-08T21:00:00')
  const root = await signIn(world)
  root.bleEnable = true
  arrived = []
  const { nights } = world.server
  const arrive = nights.arrive.bind(nights)
  vi.spyOn(nights, 'arrive').mockImplementation((userId, night) => {
    arrived.push(`${night.summary.deviceId} ${night.summary.startTime}`)
    arrive(userId, night)
  })
})
afterEach(() => {
  vi.restoreAllMocks()
})

const comeFrom = ({ deviceId }: BoundDevice) => arrived.filter((night) => night.startsWith(deviceId))

/** Each night once, none missing. */
function expectWhole(monitor: BoundDevice) {
  const kept = twin(monitor).stored()
  expect(comeFrom(monitor).sort()).toEqual(kept.map(({ summary }) => `${monitor.deviceId} ${summary.startTime}`).sort())
}

test.each<Kind>(['W318T', 'W672M', 'KM350', 'W540A', 'K650T2'])('%s tells heart and breath live', async (kind) => {
  const road = await connect(device(kind))
  expect(road.link.state).toBe('connected')
  const heard: Reading[] = []
  const stop = road.followLive(0, (reading) => heard.push(reading))
  twin(device(kind)).move('asleep')
  await pass(12_000)
  expect(heard.at(-1)).toMatchObject({ heartRate: expect.any(Number), status: 0 })
  expect(road.battery?.value?.battery).toBe(100)
  stop()
  await pass(3000)
  expect(twin(device(kind)).live[0].running()).toBe(false)
})

test.each<Kind>(['W318T', 'KM350', 'W540A', 'K650T2', 'TULME', 'TULME2T'])(
  'after three weeks every night of a %s comes to the server once',
  async (kind) => {
    await pass(21 * DAY)
    const road = await connect(device(kind))
    expect(await bring(road)).toBe('brought')
    expect(comeFrom(device(kind)).length).toBeGreaterThan(19)
    expectWhole(device(kind))
    await bring(road)
    expectWhole(device(kind))
  },
)

const UPLOAD = '/pro/data/history/uploadAuto'
const faults: [what: string, name: string, Fault][] = [
  ['login refused', 'w318tBleApi.login', { refuse: -1 }],
  ['login silent', 'w318tBleApi.login', { silent: true }],
  ['end of the night refused', 'w318tBleApi.setCollectStatus', { refuse: -1 }],
  ['transfer refused', 'w318tBleApi.downloadNewPillowHistoryData', { refuse: -1 }],
  ['upload refused', UPLOAD, { refuse: 1 }],
  ['upload late', UPLOAD, { late: 8000 }],
  ['mark refused', 'w318tBleApi.sleepDataMark', { refuse: -1 }],
  ['mark silent', 'w318tBleApi.sleepDataMark', { silent: true }],
]

test.each(faults)(
  '%s: after one more undisturbed visit the server has every night of a pillow once',
  async (_, name, fault) => {
    const pillow = device('W318T')
    await pass(10 * DAY)
    world.faults.set(name, fault)
    await bring(await connect(pillow))
    world.faults.clear()
    await bring(await connect(pillow))
    expectWhole(pillow)
  },
)

test.each([1, 5, 9])('a walk out of the bedroom after %i nights loses none and sends none again', async (nights) => {
  const pillow = device('W318T')
  await pass(12 * DAY)
  const road = await connect(pillow)
  setTimeout(() => twin(pillow).carry(false), 300 * nights + 200)
  await bring(road)
  twin(pillow).carry(true)
  expect(await bring(await connect(pillow))).toBe('brought')
  expectWhole(pillow)
})

test('Bluetooth that is off is said, and the pillow is back with it', async () => {
  const road = await connect(device('W318T'))
  world.phone.change({ bluetooth: false })
  const { useRoot } = await import('../../store/root')
  useRoot().bleEnable = false
  await pass(100)
  expect(road.link.state).toBe('bluetoothOff')
  world.phone.change({ bluetooth: true })
  useRoot().bleEnable = true
  await pass(5000)
  expect(road.link.state).toBe('connected')
})
