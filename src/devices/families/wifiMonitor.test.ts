/*
 * Runs the store part of Wi-Fi monitors against a simulated world of phone, device server and
 * monitors. Time is fake, so hours of drops and reconnections pass at once, and nothing happens
 * until a test lets time pass. `start` connects a monitor through the part's `init`; the tests
 * then cut links, pull plugs or send pushes and look at the state of the part. Fresh modules and a
 * new world for each test keep links and listeners from leaking into the next.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { PhoneSocket } from '../../../sim/kit/sockets'
import { createWorld, type World } from '../../../sim/world'
import type { TcpApi } from '../../platform/kit/tcpApi'

const MINUTE = 60_000
const HOUR = 60 * MINUTE

const mattress = { deviceId: '38000001', deviceType: 38, deviceName: 'R600000000038' }
const module = { deviceId: '52000001', deviceType: 52, deviceName: 'R645W00000052' }
const pad = { deviceId: '37000001', deviceType: 37, deviceName: 'K65TVS00000037' }
const newPad = { deviceId: '89000001', deviceType: 20489, deviceName: 'KTV3000000089' }

let world: World
let families: typeof import('./parts')
let root: ReturnType<typeof import('../store/root').useRoot>

const pass = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds)
const sockets = () => world.devices.server.connections.size
const find = ({ deviceName }: typeof pad) => world.devices.find(deviceName)
/**
 * Closes the connection on the server's side, so the phone has to notice the loss and come back by
 * itself.
 */
const breakLink = (device: typeof pad) => world.devices.server.closeNode(find(device))

async function start({ deviceType }: typeof pad) {
  const part = families.wifiMonitor(deviceType)
  // The promise is kept and awaited only after time has passed, since the fake clock stands still
  // during an await.
  const connected = part?.init({ deviceType })
  await pass(20_000)
  expect(await connected).toBe(part?.connected)
  return part as NonNullable<typeof part>
}

beforeEach(async () => {
  vi.useFakeTimers({ now: new Date('2024-03-08T22:30:00') })
  // Has to come before the imports below, or they would answer the modules of the previous test
  // with their state.
  vi.resetModules()
  world = createWorld()
  world.phone.openPage(window)
  window.tallorbase = world.kit.page
  // The root store is created in this Pinia, so it must be active before `useRoot` is called.
  setActivePinia(createPinia())
  families = await import('./parts')
  root = (await import('../store/root')).useRoot()
  root.userAccount = { lastUser: 'anna@example.com', password: 'moonlight1', userId: '1001' }
  root.deviceList = [mattress, module, pad, newPad]
})

afterEach(() => {
  // Errors that the world has collected fail a test even if its own expectations hold.
  expect(world.errors).toEqual([])
  vi.useRealTimers()
})

test.each([mattress, module, pad, newPad])(
  '$deviceName is offline with its link, and online again without waiting for a push',
  async (device) => {
    const part = await start(device)
    expect(part.connected).toBe(true)
    // From here on no push can tell that the monitor is back. The part must ask for it after the
    // new login, whichever of the three interfaces the device uses.
    for (const api of ['r600TcpApi', 'r645WTcpApi', 'k650TVSTcpApi']) {
      world.faults.set(`${api}.registerOnlineStatusCallback`, { silent: true })
    }
    breakLink(device)
    expect(part.connected).toBe(false)
    await pass(5000)
    expect(part.connected).toBe(true)
  },
)

test('a monitor is connected while the phone has a network and the monitor has power', async () => {
  const part = await start(mattress)
  root.networkState = false
  expect(part.connected).toBe(false)
  root.networkState = true
  expect(part.connected).toBe(true)

  find(mattress).pullPlug()
  await pass(1000)
  // Only the monitor is gone. The phone's link to the device server stays up, so the two flags
  // have to differ.
  expect(part).toMatchObject({ tcpConnected: true, deviceOnline: false, connected: false })
  find(mattress).plugIn()
  await pass(15_000)
  expect(part.connected).toBe(true)
})

test('only pushes about the own monitor count, each once, however often it was connected', async () => {
  const asleep = vi.fn()
  const { onAsleep } = await import('../music/asleep')
  onAsleep(asleep)
  // Each start follows the monitor anew. If the former listeners stayed, the one end of the sleep
  // aid below would be told three times.
  await start(pad)
  await start(pad)
  const part = await start(pad)
  const { server } = world.devices
  // The device number belongs to another pad of the same kind, so this offline message must not
  // change the part.
  server.push(find(pad), 'registerOnlineStatusCallback', { deviceId: '37000002', deviceType: 37, onlineStatus: 0 })
  for (const sleepAidFlag of [1, 0]) server.push(find(pad), 'registerDeviceStatusFlagCallback', { sleepAidFlag })
  await pass(1000)
  expect(part.connected).toBe(true)
  expect(asleep).toHaveBeenCalledTimes(1)
})

test('the part turns from one monitor to the next, and says nothing of the former one', async () => {
  await start(pad)
  // Without power the new pad stays offline, so anything that says online could only come from the
  // former one.
  find(newPad).pullPlug()
  const part = await start(newPad)
  expect(part).toMatchObject({ deviceId: newPad.deviceId, connected: false })
  breakLink(pad)
  await pass(10_000)
  expect(part).toMatchObject({ tcpConnected: true, deviceOnline: false })
})

test.each([
  ['the device server can’t be reached', 'socketClient.open', 0],
  ['the device server doesn’t know the way', 'socketClientApi2.getIP', 0],
  ['the node can’t be reached', 'socketClient.open', 30],
])('when %s at first, the monitor connects by itself a little later', async (_, name, at) => {
  // The first two faults are set before `init` runs. The one at 30 strikes 29 milliseconds after
  // it, when the way to the node is being opened.
  setTimeout(() => world.faults.set(name, { refuse: 1 }, 1), at)
  await pass(1)
  const part = families.wifiMonitor(mattress.deviceType)
  part?.init()
  await pass(1000)
  // After a failed start the part must not claim to be connecting still; the later success comes
  // without another `init`.
  expect(part).toMatchObject({ connected: false, connecting: false })
  await pass(10_000)
  expect(part?.connected).toBe(true)
  expect(sockets()).toBe(1)
})

test('a monitor that nobody has bound does not connect', async () => {
  root.deviceList = []
  expect((await start(pad)).connecting).toBe(false)
  expect(sockets()).toBe(0)
})

test('a night with twenty drops ends as it began', async () => {
  // The spies are set before the start, so they count the first login too.
  const logins = vi.spyOn(world.devices.server, 'logIn')
  const commands = vi.spyOn(world.devices.server, 'device')
  const part = await start(mattress)
  const { clientManager } = await import('../links/clientManager')
  const { socketClient } = (await clientManager.getClient(mattress)) as TcpApi
  const listeners = () => (socketClient as PhoneSocket).pushes.count
  const before = listeners()

  // The pauses grow from 1 to 20 minutes, 210 in all, which leaves 270 of the 480 minutes for a
  // quiet rest of the night.
  for (let drop = 1; drop <= 20; drop++) {
    await pass(drop * MINUTE)
    breakLink(mattress)
  }
  await pass(8 * HOUR - 210 * MINUTE)
  expect(part.connected).toBe(true)
  expect(sockets()).toBe(1)
  // As many listeners as before the first drop: each reconnection must remove the old ones before
  // it adds its own.
  expect(listeners()).toBe(before)
  // One login at the start and one after each of the 20 drops.
  expect(logins).toHaveBeenCalledTimes(21)
  // Each login asks once whether the monitor is online, and once for its pushes.
  expect(commands).toHaveBeenCalledTimes(42)
})

test('a path reaches the part of a family that nobody has used yet', () => {
  families.joinFamilies()
  // The part is asked for only after the save, so the path itself has to bring its store into
  // being.
  root.save({ path: 'r600.deviceOnline', data: true })
  expect(families.wifiMonitor(mattress.deviceType)?.deviceOnline).toBe(true)
})
