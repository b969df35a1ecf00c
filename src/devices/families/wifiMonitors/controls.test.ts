/*
 * Tests the monitor controls that screens get from `controlsOf`, against a simulated world with a
 * fake clock. `connect` brings a link up and checks its states on the way; the tests then move
 * sleepers, send pushes, break links or cut the power. What counts is what reaches the listener:
 * the right side, the right device, and each event once.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { World } from '../../../../sim/world'
import { openWorld, pass } from '../../../../tests/world'
import type { Reading } from '../../../store/reading'
import type { Monitor } from '../../capabilities/monitor'

const mattress = { deviceId: '38000001', deviceType: 38, deviceName: 'R600000000038' }
const pad = { deviceId: '37000001', deviceType: 37, deviceName: 'K65TVS00000037' }
const formerPillow = { deviceId: '03000001', deviceType: 3, deviceName: 'P100000000003' }

let world: World
let root: ReturnType<typeof import('../../../store/root').useRoot>
let controls: typeof import('../../capabilities/controlsOf')

const find = ({ deviceName }: typeof pad) => world.devices.find(deviceName)

async function connect(device: typeof pad) {
  const connected = controls.controlsOf(device)?.monitor as Monitor
  // Not awaited, because `connecting` must show at once and the connection needs the time that
  // passes below.
  connected.link.connect()
  expect(connected.link.state).toBe('connecting')
  await pass(5000)
  expect(connected.link.state).toBe('connected')
  return connected
}

beforeEach(async () => {
  // Comes before the imports, so each test loads the modules anew, without links from the one
  // before.
  vi.resetModules()
  world = openWorld('2024-03-08T12:00:00')
  controls = await import('../../capabilities/controlsOf')
  root = (await import('../../../store/root')).useRoot()
  root.userAccount = { lastUser: 'anna@example.com', password: 'moonlight1', userId: '1001' }
  root.deviceList = [mattress, pad, formerPillow]
  // `controlsOf` answers at once, so the families it looks in have to be loaded beforehand.
  await controls.loadFamilies(root.deviceList)
})

test('live data only come from the chosen side, until the undo', async () => {
  const connected = await connect(mattress)
  const heard: Reading[] = []
  // The other side is followed too, so that its live data run as well and could reach the wrong
  // listener.
  connected.followLive(0, () => {})
  const stop = connected.followLive(1, (reading) => heard.push(reading))
  find(mattress).move('awake', 1)
  await pass(10_000)
  expect(heard.length).toBeGreaterThan(8)
  expect(heard[heard.length - 1]).toMatchObject({ heartRate: expect.any(Number), temperature: 22.4, humidity: 48 })
  // The mask keeps the lowest three bits, so a status of 13 would fail here just as 5 does.
  expect(heard.every(({ status }) => (status & 7) !== 5)).toBe(true)
  stop()
  heard.length = 0
  await pass(5000)
  expect(heard).toEqual([])
  // The undo stops the stream of its own side only; side 0 still has a follower.
  expect(find(mattress).live.map((stream) => stream.running())).toEqual([true, false])
})

test('a monitor whose subscription is refused at first gives live data a little later', async () => {
  // Set before the connection is made, so that the refusal meets the first subscriptions.
  world.faults.set('r600TcpApi.attendDeviceNetwork', { refuse: 6 }, 3)
  const connected = await connect(mattress)
  const listener = vi.fn()
  connected.followLive(0, listener)
  find(mattress).move('awake', 0)
  await pass(10_000)
  expect(listener).toHaveBeenCalled()
})

test('unreadable pushes and those of other devices are ignored', async () => {
  const connected = await connect(mattress)
  const listener = vi.fn()
  connected.followLive(0, listener)
  const reading = { status: 0, heartRate: 61, breathRate: 15, eTemp: 21, eWet: 40 }
  const live = { deviceType: 37, serialNumber: 0, realDataList: [reading] }
  // The last push is readable but carries device type 37, while the mattress is of type 38.
  for (const push of [undefined, null, {}, { ...live, realDataList: [{}] }, live]) {
    world.devices.server.push(find(mattress), 'registerRealDataCallback', push as typeof live)
  }
  expect(listener).not.toHaveBeenCalled()
  // The same reading with the right type is heard, so the type alone kept it out before.
  world.devices.server.push(find(mattress), 'registerRealDataCallback', { ...live, deviceType: 38 })
  expect(listener).toHaveBeenCalledOnce()
})

test('a monitor tells when the current recording began', async () => {
  const connected = await connect(mattress)
  const listener = vi.fn()
  connected.recordingSince(0).then(listener)
  await pass(1000)
  find(mattress).move('asleep', 0)
  // Taken before any more time passes, in whole seconds like the monitor's timestamp.
  const lain = Math.floor(Date.now() / 1000)
  await pass(10_000)
  connected.recordingSince(0).then(listener)
  await pass(1000)
  // The first question came before anyone lay down and gets 0, the second gets the moment of the
  // move.
  expect(listener.mock.calls).toEqual([[0], [lain]])
})

test('a monitor that is no longer supported has no controls', () => {
  expect(controls.controlsOf(formerPillow)).toBeUndefined()
})

test('live data are requested again after a monitor has restarted', async () => {
  const connected = await connect(mattress)
  const listener = vi.fn()
  connected.followLive(0, listener)
  find(mattress).pullPlug()
  await pass(5000)
  find(mattress).plugIn()
  await pass(20_000)
  // Forgets the readings from before the restart, so that only new ones count.
  listener.mockClear()
  await pass(3000)
  expect(listener.mock.calls.length).toBeGreaterThan(1)
})

test('sleep is only reported once, also after lost connections', async () => {
  const { roleEntry, storeScene } = await import('../../scene/roles')
  storeScene({ sceneBase: { sceneId: 100, devices: [roleEntry(pad, 'monitor')] } })
  const asleep = vi.fn()
  const { onAsleep } = await import('../../music/asleep')
  onAsleep(asleep)
  const connected = await connect(pad)
  // If every new link kept the listener of the former one, there would be four at the end, and
  // four calls.
  for (let drop = 0; drop < 3; drop++) {
    world.devices.server.closeNode(find(pad))
    await pass(10_000)
  }
  expect(connected.link.state).toBe('connected')
  const { server } = world.devices
  for (const sleepAidFlag of [1, 0]) server.push(find(pad), 'registerDeviceStatusFlagCallback', { sleepAidFlag })
  expect(asleep).toHaveBeenCalledTimes(1)
})

test('a log-out ends the connection, and the next login makes a new one', async () => {
  const { link } = await connect(mattress)
  controls.letGoOfDevices()
  expect(link.state).toBe('offline')
  expect(world.devices.server.connections.size).toBe(0)
  // `connect` also expects `connecting` first, so a link that had survived the log-out would fail
  // there already.
  expect((await connect(mattress)).link).not.toBe(link)
})
