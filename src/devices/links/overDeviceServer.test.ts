import { beforeEach, expect, test, vi } from 'vitest'
import type { Fault } from '../../../sim/faults'
import type { World } from '../../../sim/world'
import { openWorld, pass } from '../../../tests/world'
import { type MonitorTcpApi, monitorTcp } from '../../platform/kit/monitorTcpApi'
import { MS_PER_HOUR, MS_PER_MINUTE } from '../../platform/time/units'

const mattress = { deviceId: '38000001', deviceType: 38, deviceName: 'R600000000038' }
const pad = { deviceId: '37000001', deviceType: 37, deviceName: 'K65TVS00000037' }
const newPad = { deviceId: '89000001', deviceType: 20489, deviceName: 'KTV3000000089' }
const lamp = { deviceId: '41000001', deviceType: 41, deviceName: 'QL46A00000041' }
const anna = { lastUser: 'anna@example.com', password: 'moonlight1', userId: '1001' }

let world: World
let linkTo: (device: typeof pad) => import('./overDeviceServer').ServerLink<MonitorTcpApi>
let followNetwork: typeof import('../../store/followPhone').followNetwork
let root: ReturnType<typeof import('../../store/root').useRoot>

const sockets = () => world.devices.server.connections.size
const logins = () => vi.mocked(world.devices.server.logIn).mock.calls.length
const find = ({ deviceName }: typeof pad) => world.devices.find(deviceName)
const breakLink = (device: typeof pad) => world.devices.server.closeNode(find(device))

async function connect(device: typeof pad) {
  const link = linkTo(device)
  link.connect()
  await pass(1000)
  return link
}

beforeEach(async () => {
  vi.resetModules()
  world = openWorld('2024-03-08T22:30:00')
  world.server.devices.bind(1001, { ...pad, deviceVersion: '1.03' })
  vi.spyOn(world.devices.server, 'lookUp')
  vi.spyOn(world.devices.server, 'logIn')
  const { overDeviceServer } = await import('./overDeviceServer')
  linkTo = (device) => overDeviceServer(device, monitorTcp)
  root = (await import('../../store/root')).useRoot()
  followNetwork = (await import('../../store/followPhone')).followNetwork
  root.userAccount = { ...anna }
})

test('calls during a slow look-up share one connection', async () => {
  world.faults.set('socketClientApi2.getIP', { late: 2000 })
  const link = linkTo(mattress)
  const answers = [link.connect(), link.connect(), link.ask('getDeviceCollectStatus', mattress).then(({ ok }) => ok)]
  expect(link.state).toBe('connecting')
  await pass(5000)
  expect(await Promise.all(answers)).toEqual([true, true, true])
  expect(link.state).toBe('connected')
  expect([vi.mocked(world.devices.server.lookUp).mock.calls.length, logins(), sockets()]).toEqual([1, 1, 1])
})

test.each([mattress, pad, newPad])(
  '$deviceName reconnects after a lost connection, without a report that it is online',
  async (device) => {
    const link = await connect(device)
    expect(link.state).toBe('connected')
    for (const api of ['r600TcpApi', 'k650TVSTcpApi']) {
      world.faults.set(`${api}.registerOnlineStatusCallback`, { silent: true })
    }
    breakLink(device)
    expect(link.state).toBe('connecting')
    await pass(5000)
    expect(link.state).toBe('connected')
  },
)

test('a device is connected while the phone has a network and the device has power', async () => {
  followNetwork()
  const link = await connect(mattress)
  world.phone.change({ network: 0 })
  expect(link.state).toBe('cutOff')
  await pass(3 * MS_PER_HOUR)
  expect(logins()).toBe(1)
  world.phone.change({ network: 2 })
  await pass(1000)
  expect(link.state).toBe('connected')

  find(mattress).pullPlug()
  await pass(1000)
  expect(link.state).toBe('offline')
  find(mattress).plugIn()
  await pass(15_000)
  expect(link.state).toBe('connected')
})

test.each<[what: string, name: string, at: number, fault?: Fault]>([
  ['the device server can’t be reached', 'socketClient.open', 0],
  ['the device server doesn’t know the node', 'socketClientApi2.getIP', 0],
  ['the node can’t be reached', 'socketClient.open', 30],
  ['a call of the device kit throws', 'socketClient.open', 0, { throws: true }],
])('when %s at first, the device connects by itself a little later', async (_, name, at, fault = { refuse: 1 }) => {
  setTimeout(() => world.faults.set(name, fault, 1), at)
  await pass(1)
  const link = await connect(mattress)
  expect(link.state).toBe('offline')
  await pass(10_000)
  expect(link.state).toBe('connected')
  expect(sockets()).toBe(1)
})

test('a device that has moved to another node is found there', async () => {
  const link = await connect(mattress)
  const moved = { ip: 'tcp.velorenta.example', port: 9102 }
  vi.mocked(world.devices.server.lookUp).mockReturnValue(moved)
  const { reachable } = world.devices.server
  vi.spyOn(world.devices.server, 'reachable').mockImplementation(
    (ip, port) => port !== 9100 && reachable.call(world.devices.server, ip, port),
  )
  breakLink(mattress)
  await pass(60_000)
  expect(link.state).toBe('connected')
})

test('a connection that is lost while the device is asked for its state is restored', async () => {
  const link = linkTo(mattress)
  world.faults.set('r600TcpApi.getDeviceOnlineStatus', { late: 2000 }, 1)
  link.connect()
  await pass(1000)
  breakLink(mattress)
  await pass(MS_PER_MINUTE)
  expect(link.state).toBe('connected')
})

test('an unreported loss of the connection is noticed when the app comes back to the foreground', async () => {
  const link = await connect(mattress)
  link.whileConnected(({ socketClient }) => {
    Object.assign(socketClient, { isConnected: () => false })
    return () => {}
  })
  world.phone.background()
  world.phone.foreground()
  await pass(2000)
  expect(link.state).toBe('connected')
  expect(logins()).toBe(2)
})

test('after a restart the password comes from the secure store', async () => {
  root.userAccount.password = ''
  world.phone.memory.secure.account = anna.password
  expect((await connect(mattress)).state).toBe('connected')
})

test('three refused logins close the socket until the next call of connect', async () => {
  world.faults.set('tallorCommonWAN.loginByUser', { refuse: 1 }, 2)
  expect((await connect(mattress)).state).toBe('connected')

  root.userAccount.password = 'wrong'
  const before = logins()
  const link = await connect(pad)
  await pass(MS_PER_MINUTE)
  expect(logins() - before).toBe(3)
  expect([link.state, sockets()]).toEqual(['offline', 1])
  root.userAccount.password = anna.password
  link.connect()
  await pass(1000)
  expect(link.state).toBe('connected')
})

test('a device whose logins the device server doesn’t answer for a minute connects by itself later', async () => {
  const link = await connect(mattress)
  world.faults.set('tallorCommonWAN.loginByUser', { silent: true })
  breakLink(mattress)
  await pass(MS_PER_MINUTE)
  world.faults.clear()
  await pass(10 * MS_PER_MINUTE)
  expect(link.state).toBe('connected')
})

test('listeners end when the device goes offline, and start again when it comes back', async () => {
  const link = linkTo(mattress)
  const heard: string[] = []
  const stop = link.whileConnected(() => {
    heard.push('came')
    return () => heard.push('went')
  })
  link.connect()
  await pass(5000)
  expect(heard).toEqual(['came'])
  breakLink(mattress)
  await pass(10_000)
  expect(heard).toEqual(['came', 'went', 'came'])
  world.devices.server.tellOnline(find(mattress))
  await pass(1000)
  expect(heard).toEqual(['came', 'went', 'came', 'went', 'came'])
  stop()
  breakLink(mattress)
  await pass(10_000)
  expect(heard.slice(5)).toEqual(['went'])
})

test.each([mattress, pad, lamp])('when $deviceName goes offline, the user’s other devices stay', async (device) => {
  const links = [await connect(mattress), await connect(pad), await connect(lamp)]
  const states = () => links.map(({ state }) => state)
  const place = [mattress, pad, lamp].indexOf(device)
  expect(states()).toEqual(['connected', 'connected', 'connected'])
  for (const state of ['offline', 'connected']) {
    if (state === 'offline') find(device).pullPlug()
    else find(device).plugIn()
    await pass(15_000)
    expect(states()).toEqual(['connected', 'connected', 'connected'].with(place, state))
  }
})

test('reports about other devices are ignored', async () => {
  const link = await connect(pad)
  await pass(3000)
  const other = { deviceId: '37000002', deviceType: 37, onlineStatus: 0 }
  world.devices.server.push(find(pad), 'registerOnlineStatusCallback', other)
  await pass(1000)
  expect(link.state).toBe('connected')
})

test.each<[moment: string, fault: string, Fault, at: number]>([
  ['during the look-up', 'socketClientApi2.getIP', { late: 1000 }, 500],
  ['while the socket opens', 'socketClient.open', { late: 1000 }, 1500],
  ['between two refused logins', 'tallorCommonWAN.loginByUser', { refuse: 1, late: 1000 }, 500],
  ['while the login is accepted', 'tallorCommonWAN.loginByUser', { late: 1000 }, 500],
  ['when the link is up', '', {}, 500],
])('a link that ends %s never reconnects', async (_moment, name, fault, at) => {
  if (name) world.faults.set(name, fault)
  const link = linkTo(mattress)
  link.connect()
  await pass(at)
  link.end()
  world.faults.clear()
  const before = logins()
  world.phone.background()
  world.phone.foreground()
  await pass(MS_PER_MINUTE)
  expect([link.state, logins(), sockets()]).toEqual(['offline', before, 0])
  expect(await link.connect()).toBe(false)
})

test('without an account there is no connection', async () => {
  root.userAccount = { ...anna, userId: '', password: '' }
  expect((await connect(mattress)).state).toBe('offline')
  expect(logins()).toBe(0)
})

test('after a night with twenty lost connections no socket or listener is left over', async () => {
  const commands = vi.spyOn(world.devices.server, 'device')
  const link = await connect(mattress)
  const before = world.kit.held()
  for (let drop = 1; drop <= 20; drop++) {
    await pass(drop * MS_PER_MINUTE)
    breakLink(mattress)
  }
  await pass(8 * MS_PER_HOUR - 210 * MS_PER_MINUTE)
  expect(link.state).toBe('connected')
  expect(world.kit.held()).toEqual(before)
  expect(logins()).toBe(21)
  // Each login asks once whether the monitor is online, and once for its pushes.
  expect(commands).toHaveBeenCalledTimes(42)
})
