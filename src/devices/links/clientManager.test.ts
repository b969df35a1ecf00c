/*
 * Runs the client manager against a simulated phone and device server on a fake clock, and counts
 * look-ups, logins and open sockets to show what went out. A test starts a call, lets fake time
 * pass and only then awaits it, since delayed answers and timeouts don't come by themselves.
 * Modules are loaded afresh before each test, so no link carries over to the next.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Fault } from '../../../sim/faults'
import { createWorld, type World } from '../../../sim/world'

const mattress = { deviceId: '38000001', deviceType: 38, deviceName: 'R600000000038' }
const pad = { deviceId: '37000001', deviceType: 37, deviceName: 'K65TVS00000037' }
const anna = { lastUser: 'anna@example.com', password: 'moonlight1', userId: '1001' }

let world: World
let links: typeof import('./clientManager').clientManager
let root: ReturnType<typeof import('../store/root').useRoot>

const pass = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds)
const sockets = () => world.devices.server.connections.size
const logins = () => vi.mocked(world.devices.server.logIn).mock.calls.length
const breakLink = ({ deviceName }: typeof pad) => world.devices.server.closeNode(world.devices.find(deviceName))

/** Lets time pass until the answer must be there. */
async function connect(device: typeof pad, force = false) {
  const answer = links.connectAndLogin(device, { force })
  await pass(20_000)
  return (await answer).ok
}

beforeEach(async () => {
  vi.useFakeTimers()
  // Must come before the imports below: the module keeps its map of links, and the store has to be
  // the one that this new copy reads.
  vi.resetModules()
  world = createWorld()
  world.phone.openPage(window)
  window.tallorbase = world.kit.page
  vi.spyOn(world.devices.server, 'lookUp')
  vi.spyOn(world.devices.server, 'logIn')
  setActivePinia(createPinia())
  links = (await import('./clientManager')).clientManager
  root = (await import('../store/root')).useRoot()
  root.userAccount = { ...anna }
})

afterEach(() => {
  expect(world.errors).toEqual([])
  vi.useRealTimers()
})

test('who asks during a late look-up shares its client, its socket and its login', async () => {
  world.faults.set('socketClientApi2.getIP', { late: 2000 })
  const client = links.getClient(mattress)
  const answers = [links.connectAndLogin(mattress), links.connectAndLogin(mattress)]
  await pass(5000)
  for (const answer of answers) expect(await answer).toEqual({ ok: true, data: await client })
  expect(world.devices.server.lookUp).toHaveBeenCalledTimes(1)
  expect(logins()).toBe(1)
  expect(sockets()).toBe(1)
})

test('a look-up in vain is forgotten', async () => {
  world.phone.change({ network: 0 })
  // `findClient` clears its stored promise when no node is found. Otherwise the next call would
  // get the same empty answer again.
  expect(await connect(mattress)).toBe(false)
  world.phone.change({ network: 2 })
  expect(await connect(mattress)).toBe(true)
})

test('a link that is up logs in anew only when it is forced to', async () => {
  await connect(mattress)
  expect(await connect(mattress)).toBe(true)
  expect(logins()).toBe(1)
  expect(await connect(mattress, true)).toBe(true)
  expect(logins()).toBe(2)
  expect(sockets()).toBe(1)
})

test('after a restart the password comes from the secure store', async () => {
  root.userAccount.password = ''
  world.phone.memory.secure.account = anna.password
  expect(await connect(mattress)).toBe(true)
})

test('three refused logins close the socket for good', async () => {
  // Two refusals still leave the last of the three tries, so this connection succeeds.
  world.faults.set('tallorCommonWAN.loginByUser', { refuse: 1 }, 2)
  expect(await connect(mattress)).toBe(true)

  root.userAccount.password = 'wrong'
  const before = logins()
  expect(await connect(mattress, true)).toBe(false)
  // A minute is many times the pause of 4 s, so a reconnection after the refusal would show up as
  // a fourth login.
  await pass(60_000)
  expect(logins() - before).toBe(3)
  expect(sockets()).toBe(0)
})

test('links that drop one after the other come back each in its own time', async () => {
  await connect(mattress)
  await connect(pad)
  breakLink(mattress)
  await pass(2000)
  breakLink(pad)
  // Each kind has its own pause of 4000 ms. The mattress dropped at 0 and the pad at 2000, so at
  // 3990 neither is back. At 4500 the mattress has made the third login, and at 6500 the pad the
  // fourth.
  await pass(1990)
  expect(sockets()).toBe(0)
  await pass(510)
  expect(logins()).toBe(3)
  await pass(2000)
  expect(logins()).toBe(4)
  expect(sockets()).toBe(2)
})

test('a follower hears every change, whoever else connects meanwhile', async () => {
  const heard: boolean[] = []
  const stop = links.follow(mattress, (up) => heard.push(up))
  await connect(mattress)
  breakLink(mattress)
  // Asking at once clears the pause that the drop began, so there is one new login and not another
  // 4 s later.
  const answer = links.connectAndLogin(mattress)
  await pass(10_000)
  expect(await answer).toMatchObject({ ok: true })
  expect(heard).toEqual([true, false, true])
  expect(logins()).toBe(2)
  stop()
  breakLink(mattress)
  expect(heard).toHaveLength(3)
})

test('a followed link outlives an evening without network', async () => {
  // Even a follower that does nothing counts: a lost attempt is repeated only while somebody
  // follows the link.
  links.follow(mattress, () => {})
  await connect(mattress)
  world.phone.change({ network: 0 })
  await pass(3 * 3600_000)
  world.phone.change({ network: 2 })
  await pass(5000)
  expect(sockets()).toBe(1)
  expect(logins()).toBe(2)
})

// The last number is the moment of the log-out in milliseconds. In the second row the look-up
// first opens a socket of its own, which takes 1000 of them, so 1500 falls into the opening of the
// node's socket.
test.each<[moment: string, fault: string, Fault, at: number]>([
  ['during the look-up', 'socketClientApi2.getIP', { late: 1000 }, 500],
  ['while the socket opens', 'socketClient.open', { late: 1000 }, 1500],
  ['between two refused logins', 'tallorCommonWAN.loginByUser', { refuse: 1, late: 1000 }, 500],
  ['while the login is accepted', 'tallorCommonWAN.loginByUser', { late: 1000 }, 500],
  ['when the link is up', '', {}, 500],
])('after a log-out %s nobody logs in any more', async (_moment, name, fault, at) => {
  const hear = vi.fn()
  if (name) world.faults.set(name, fault)
  links.follow(mattress, hear)
  const answer = links.connectAndLogin(mattress)
  await pass(at)
  links.closeAll()
  world.faults.clear()
  const before = logins()
  await pass(5000)
  // Only the last row, without a fault, was connected before the log-out.
  expect((await answer).ok).toBe(name === '')
  expect(logins()).toBe(before)
  expect(sockets()).toBe(0)

  // `closeAll` tells followers that the link is down and then forgets them, so this new link comes
  // up without their hearing it.
  expect(await connect(mattress)).toBe(true)
  expect(hear).toHaveBeenLastCalledWith(false)
})

test('a log-out calls off the reconnections, and without an account nobody can connect', async () => {
  await connect(mattress)
  await connect(pad)
  breakLink(mattress)
  breakLink(pad)
  links.closeAll()
  await pass(60_000)
  expect(sockets()).toBe(0)

  root.userAccount = { ...anna, userId: '', password: '' }
  expect(await connect(mattress)).toBe(false)
  expect(logins()).toBe(2)
})

test('only kinds that the device server relays have a client', async () => {
  const pillow = { deviceId: '46000001', deviceType: 46, deviceName: 'W540A00000046' }
  // A kind without `tcpApi` in its configuration gets its empty answer before any look-up begins.
  expect(await links.getClient(pillow)).toBeUndefined()
  expect(await links.connectAndLogin(pillow)).toEqual({ ok: false })
  expect(world.devices.server.lookUp).not.toHaveBeenCalled()
})
