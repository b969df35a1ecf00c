import { beforeEach, expect, test, vi } from 'vitest'
import type { World } from '../../../../sim/world'
import { openWorld, pass } from '../../../../tests/world'
import type { Monitor } from '../../capabilities/monitor'
import type { Reading } from '../../store/reading'

const mattress = { deviceId: '38000001', deviceType: 38, deviceName: 'R600000000038' }
const pad = { deviceId: '37000001', deviceType: 37, deviceName: 'K65TVS00000037' }
const formerPillow = { deviceId: '03000001', deviceType: 3, deviceName: 'P100000000003' }

let world: World
let root: ReturnType<typeof import('../../store/root').useRoot>
let controls: typeof import('../../capabilities/controlsOf')

const find = ({ deviceName }: typeof pad) => world.devices.find(deviceName)
const commands = (device: typeof pad) => find(device).sent.map(({ operation }) => operation)

async function connect(device: typeof pad) {
  const road = controls.controlsOf(device)?.monitor as Monitor
  road.link.connect()
  expect(road.link.state).toBe('connecting')
  await pass(5000)
  expect(road.link.state).toBe('connected')
  return road
}

beforeEach(async () => {
  vi.resetModules()
  world = openWorld('2024-03-08T12:00:00')
  controls = await import('../../capabilities/controlsOf')
  root = (await import('../../store/root')).useRoot()
  root.userAccount = { lastUser: 'anna@example.com', password: 'moonlight1', userId: '1001' }
  root.deviceList = [mattress, pad, formerPillow]
  await controls.loadFamilies(root.deviceList)
})

test('only the side that is asked for is heard, until the undo', async () => {
  const road = await connect(mattress)
  const heard: Reading[] = []
  road.followLive(0, () => {})
  const stop = road.followLive(1, (reading) => heard.push(reading))
  find(mattress).move('awake', 1)
  await pass(10_000)
  expect(heard.length).toBeGreaterThan(8)
  expect(heard[heard.length - 1]).toMatchObject({ heartRate: expect.any(Number), temperature: 22.4, humidity: 48 })
  expect(heard.every(({ status }) => (status & 7) !== 5)).toBe(true)
  stop()
  heard.length = 0
  await pass(5000)
  expect(heard).toEqual([])
  expect(find(mattress).live.map((stream) => stream.running())).toEqual([true, false])
})

test('what tells nothing, or of another kind of device, is not heard', async () => {
  const road = await connect(mattress)
  const hear = vi.fn()
  road.followLive(0, hear)
  const reading = { status: 0, heartRate: 61, breathRate: 15, eTemp: 21, eWet: 40 }
  const live = { deviceType: 37, serialNumber: 0, realDataList: [reading] }
  for (const push of [undefined, null, {}, { ...live, realDataList: [{}] }, live]) {
    world.devices.server.push(find(mattress), 'registerRealDataCallback', push as typeof live)
  }
  expect(hear).not.toHaveBeenCalled()
  world.devices.server.push(find(mattress), 'registerRealDataCallback', { ...live, deviceType: 38 })
  expect(hear).toHaveBeenCalledOnce()
})

test('who leaves before the monitor has answered leaves no live data behind', async () => {
  const road = await connect(pad)
  world.faults.set('k650TVSTcpApi.startRealData', { refuse: 5 })
  road.followLive(0, () => {})()
  const stop = road.followLive(0, () => {})
  await pass(6000)
  stop()
  world.faults.clear()
  await pass(20_000)
  expect(find(pad).live[0].running()).toBe(false)
  expect(commands(pad)).not.toContain('startRealData')
})

test('a monitor that refuses its live data once is asked again', async () => {
  const road = await connect(pad)
  world.faults.set('k650TVSTcpApi.startRealData', { refuse: 5 }, 1)
  const hear = vi.fn()
  road.followLive(0, hear)
  await pass(8000)
  expect(hear).toHaveBeenCalled()
})

test('a monitor tells since when it records somebody', async () => {
  const road = await connect(mattress)
  const hear = vi.fn()
  road.recordingSince(0).then(hear)
  await pass(1000)
  find(mattress).move('asleep', 0)
  const lain = Math.floor(Date.now() / 1000)
  await pass(10_000)
  road.recordingSince(0).then(hear)
  await pass(1000)
  expect(hear.mock.calls).toEqual([[0], [lain]])
})

test('there is no way to a monitor that is no longer supported', () => {
  expect(controls.controlsOf(formerPillow)).toBeUndefined()
})

test('a monitor that has restarted is asked for its live data anew', async () => {
  const road = await connect(mattress)
  const hear = vi.fn()
  road.followLive(0, hear)
  find(mattress).pullPlug()
  await pass(5000)
  find(mattress).plugIn()
  await pass(20_000)
  hear.mockClear()
  await pass(3000)
  expect(hear.mock.calls.length).toBeGreaterThan(1)
})

test('the phone hears once that the user sleeps, however often the monitor was away', async () => {
  const { roleEntry, storeScene } = await import('../../scene/roles')
  storeScene({ sceneBase: { sceneId: 100, devices: [roleEntry(pad, 'monitor')] } })
  const asleep = vi.fn()
  const { onAsleep } = await import('../../music/asleep')
  onAsleep(asleep)
  const road = await connect(pad)
  for (let drop = 0; drop < 3; drop++) {
    world.devices.server.closeNode(find(pad))
    await pass(10_000)
  }
  expect(road.link.state).toBe('connected')
  const { server } = world.devices
  for (const sleepAidFlag of [1, 0]) server.push(find(pad), 'registerDeviceStatusFlagCallback', { sleepAidFlag })
  expect(asleep).toHaveBeenCalledTimes(1)
})

test('after a log-out a device is nobody’s, and gets a new link with the next login', async () => {
  const { link } = await connect(mattress)
  controls.letGoOfDevices()
  expect(link.state).toBe('offline')
  expect(world.devices.server.connections.size).toBe(0)
  expect((await connect(mattress)).link).not.toBe(link)
})
