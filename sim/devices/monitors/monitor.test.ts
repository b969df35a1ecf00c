/*
 * Tests the monitors through the kit objects that the app uses, against a simulated world with a
 * simulated clock. Before each test a new world opens at 23:30, and `connect` takes the usual way
 * in: device server, node, login, then following the mattress. Time moves only when a test
 * advances it, through `pass`, `soon` or the fake timers, so waits of hours take moments. Some
 * tests also reach into `world` to pull plugs, move sleepers or count the nights that arrive.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { ask } from '../../../src/platform/kit/ask'
import { hasConnected, isUp } from '../../../src/platform/kit/bluetoothAnswers'
import { wifiSetup } from '../../../src/platform/kit/bluetoothApi'
import type { Kit } from '../../../src/platform/kit/kit'
import { type LiveData, monitorTcp } from '../../../src/platform/kit/monitorTcpApi'
import { type OwnNetworkApi, ownNetwork } from '../../../src/platform/kit/ownNetwork'
import { nodeSearch, type SocketClient } from '../../../src/platform/kit/sockets'
import { openWorld, pass, soon } from '../../../tests/world'
import { MS_PER_MINUTE } from '../../units'
import { createWorld, type World } from '../../world'
import { DeviceServer } from '../deviceServer'
import type { BluetoothMonitor } from './bluetoothMonitor'

const mattress = { deviceId: '38000001', networkDeviceId: '38000001', deviceType: 38 }
/**
 * The mattress has two sides; `serialNumber` 0 is the left one.
 */
const leftSide = { ...mattress, serialNumber: 0 }
const anna = { deviceType: 38, userId: 1001, password: 'moonlight1' }

let world: World
let kit: Kit

beforeEach(() => {
  // Late enough that the sleepers' night has begun: the left side has been recording since 22:40.
  world = openWorld('2025-05-01T23:30')
  kit = world.kit.page
})

const opened = (socket: SocketClient) => new Promise<boolean>((answer) => socket.open(3000, true, answer))

/** Connects as the app does: it asks the device server for the node of the device, and logs in there. */
async function connect(login = anna) {
  const server = new kit.SocketClient('tcp.velorenta.example', 9010)
  expect(await soon(opened(server))).toBe(true)
  // The first connection serves only to find the address of the node; the commands go over a
  // second socket to that node.
  const node = await soon(ask(new kit.tcpCommonApi2.SocketClientApi2(server), 'getIP', mattress, nodeSearch))
  if (!node.ok) throw new Error('no node')
  const socket = new kit.SocketClient(node.data.ip, node.data.port)
  expect(await soon(opened(socket))).toBe(true)
  const answer = await soon(ask(new kit.TallorCommonWAN(socket), 'loginByUser', login))
  const api = new kit.R600TcpApi(socket)
  // A failed login isn't thrown but returned, so that tests can examine it. The device is then not
  // followed.
  if (answer.ok) await soon(ask(api, 'attendDeviceNetwork', mattress))
  return { socket, api, answer }
}

test('a login with a wrong password can send no command to a device', async () => {
  const { api, answer } = await connect({ ...anna, password: 'sunshine1' })
  expect(answer).toEqual({ ok: false, code: 1 })
  expect(await soon(ask(api, 'startRealData', leftSide))).toMatchObject({ ok: false })
})

test('a user can follow the monitor of another user, but neither send commands nor receive its data', async () => {
  const { api } = await connect({ ...anna, userId: 1004, password: 'clairdelune4' })
  // Registered before the owner starts the data, so that nothing sent to this socket could be
  // missed.
  const heard = vi.fn()
  api.registerRealDataCallback(heard)
  expect(await soon(ask(api, 'startRealData', leftSide))).toEqual({ ok: false, code: 6 })
  const owner = await connect()
  await soon(ask(owner.api, 'startRealData', leftSide))
  expect(heard).not.toHaveBeenCalled()
})

test('an operation that the kit object lacks, and a missing field, fail and are reported by name', async () => {
  const { api } = await connect()
  // The casts get past the type checker, which would otherwise reject both the foreign operation
  // and the incomplete request.
  const other = api as unknown as OwnNetworkApi
  const oneField = { deviceId: '38000001', deviceType: 38 } as typeof leftSide
  const answers = [ask(other, 'getDeviceMAC', {}, ownNetwork), ask(api, 'startRealData', oneField)]
  expect(await soon(Promise.all(answers))).toEqual([
    { ok: false, code: -1 },
    { ok: false, code: -1 },
  ])
  // `splice(0)` returns the errors and empties the list at once, so the expected ones don't remain
  // in the world.
  expect(world.errors.splice(0)).toEqual([
    'the device kit has no R600TcpApi.getDeviceMAC',
    'r600TcpApi.startRealData misses serialNumber',
  ])
})

test('every socket gets the live data of a side, until the one that started it closes', async () => {
  const first = await connect()
  const second = await connect()
  const heard: LiveData[][] = [[], []]
  first.api.registerRealDataCallback((data) => heard[0].push(data))
  second.api.registerRealDataCallback((data) => heard[1].push(data))
  await soon(ask(first.api, 'startRealData', leftSide))
  await pass(20_000)
  expect(heard[1]).toEqual(heard[0])
  // The first message still has 255 for both rates. By the twenty-first, the heart rate is above
  // 50.
  expect(heard[0][0]).toMatchObject({ serialNumber: 0, realDataList: [{ status: 1, heartRate: 255, breathRate: 255 }] })
  const [{ heartRate }] = heard[0][20].realDataList
  expect(heartRate).toBeGreaterThan(50)

  first.socket.close()
  await pass(100)
  // The short wait lets the closing take effect before the count is taken. After that, twenty more
  // seconds must not add a single message to the second socket.
  const before = heard[1].length
  await pass(20_000)
  expect(heard[1].length).toBe(before)
})

test('a socket closes with its page, without a callback', async () => {
  const { socket } = await connect()
  const states = vi.fn()
  socket.onSocketState(states)
  // Opening another page closes the sockets of the old one. The listener must stay silent, and the
  // kit must hold nothing of the old page.
  world.kit.openPage()
  expect(world.devices.server.connections.size).toBe(0)
  expect(states).not.toHaveBeenCalled()
  expect(world.kit.held()).toEqual({ sockets: 0, links: 0, searches: 0, listeners: 0 })
})

test('a device without power is reported as offline, commands fail after three seconds, and it reconnects by itself', async () => {
  const { api } = await connect()
  const told: number[] = []
  api.registerOnlineStatusCallback(({ onlineStatus }) => told.push(onlineStatus))
  const monitor = world.devices.find('R600000000038')
  monitor.pullPlug()
  // Asked after the plug is pulled, so no answer can come from the monitor itself.
  const asked = ask(api, 'startRealData', leftSide)
  let answered = false
  asked.then(() => {
    answered = true
  })
  // Just short of the three seconds, to show that the failure comes from the time limit and not at
  // once.
  await pass(2900)
  expect(answered).toBe(false)
  expect(await soon(asked)).toEqual({ ok: false, code: 13 })

  monitor.plugIn()
  await pass(12_000)
  // 0 is offline and 1 online; each change is reported once.
  expect(told).toEqual([0, 1])
  expect(await soon(ask(api, 'startRealData', leftSide))).toMatchObject({ ok: true })
})

test('a stopped night is uploaded, then the monitor reports that, and it has started the next night', async () => {
  const arrive = vi.spyOn(world.server.nights, 'arrive')
  const { api } = await connect()
  const told: number[] = []
  // Notes how many nights had reached the server when the report came. A 1 proves that the upload
  // came first; a report sent too early would note 0.
  api.registerHistoryUploadOverCallback(() => told.push(arrive.mock.calls.length))
  // From 23:30 to 03:30.
  await pass(4 * 60 * MS_PER_MINUTE)
  const stop = { ...leftSide, userId: 1001, timestamp: Date.now() / 1000, isInTime: () => true }
  // The wrong user is tried first, as the side must still be recording for the refusal to be about
  // the user.
  expect(await soon(ask(api, 'stopCollect', { ...stop, userId: 1002 }))).toEqual({ ok: false, code: 6 })
  expect(await soon(ask(api, 'stopCollect', stop))).toMatchObject({ ok: true })
  await pass(10_000)

  expect(told).toEqual([1])
  const [[userId, { summary, detail }]] = arrive.mock.calls
  expect(userId).toBe(1001)
  // Months count from zero in `Date`, so 4 is May.
  expect(summary.startTime * 1000).toBe(new Date(2025, 4, 1, 22, 40).getTime())
  // One record a minute: 22:40 to 03:30 is 4 hours 50 minutes, or 290 records.
  expect(summary.recordCount).toBe(290)
  expect(detail.heartRate).toHaveLength(290)
  // The request names no side, so the answer is about the side that has recorded longest. The left
  // side has just begun anew, which leaves the right one.
  const answer = await soon(ask(api, 'getDeviceCollectStatus', mattress, monitorTcp))
  const [, rightSide] = world.devices.find('R600000000038').state.sides
  expect(answer).toMatchObject({ data: { timestamp: Math.floor(rightSide.collectingSince / 1000) } })

  // This stops a night that is only seconds old. Nothing more arrives at the server, so the count
  // stays at one.
  await soon(ask(api, 'stopCollect', stop))
  await pass(10_000)
  expect(arrive).toHaveBeenCalledTimes(1)
})

test('an update is installed, and the monitor reconnects with the new version', async () => {
  const { api } = await connect()
  const heard: string[] = []
  api.registerUpdateCallback(({ updateStatus, progress }) => heard.push(`${updateStatus} ${progress}`))
  api.registerOnlineStatusCallback(({ onlineStatus }) => heard.push(onlineStatus ? 'online' : 'offline'))
  const update = { networkDeviceId: '38000001', upgradeDeviceId: '38000001', upgradeDeviceType: 38 }
  const now = { isInTime: () => true }
  await soon(ask(api, 'updateFireware', { ...update, ...now, subVersion: 0, hardType: 3, hardVersion: 153 }))
  // While the update runs, other commands are refused with code 5.
  expect(await soon(ask(api, 'startRealData', leftSide))).toEqual({ ok: false, code: 5 })
  await pass(MS_PER_MINUTE)
  // Only the beginning and the end are compared, so the steps of progress between them may change.
  // The last two entries are the restart after the installation.
  expect([...heard.slice(0, 2), ...heard.slice(-4)]).toEqual(['0 1', '0 6', '0 99', '1 100', 'offline', 'online'])
  // The `hardVersion` 153 of the request appears on the server as 1.53.
  expect(world.server.devices.of(1001)[0].deviceVersion).toBe('1.53')
})

test('a Bluetooth monitor keeps its user when a connection to the device server closes', async () => {
  const pillow = world.devices.find<BluetoothMonitor>('W35TH00000083')
  // Logs in on the device directly. `forget` would clear this login, so the test fails if closing
  // a server connection reaches the pillow.
  pillow.logIn(1001)
  const { socket } = await connect()
  socket.close()
  await pass(1000)
  expect(() => pillow.needLogin()).not.toThrow()
})

test('a monitor is connected to another Wi-Fi network over Bluetooth, if the password is right', async () => {
  const { r600BleApi: api, pillowBleApi: adapter } = kit
  await soon(new Promise<number>((answer) => adapter.initBle(undefined, true, answer)))
  const found = new Promise<string>((resolve) => {
    adapter.scanBleDevices(15_000, true, ({ deviceId, advertisData }) => {
      // The advertised data holds the serial number, by which the right device is recognised.
      // Returning true for it marks the match.
      const ours = kit.bufUtil.ab2str(advertisData) === 'R600000000038'
      if (ours) resolve(deviceId)
      return ours
    })
  })
  const address = await soon(found)
  const linked = await soon(new Promise((answer) => api.connectDevice(address, 20_000, answer)))
  expect(hasConnected(linked)).toBe(true)
  const wifi = { deviceType: 38, ssid: 'Guests', isInTime: () => true }
  const monitor = world.devices.find('R600000000038')

  // The wrong password comes first, so the second round also shows that the monitor recovers after
  // a failed attempt.
  for (const [password, status, online] of [
    ['welcome', 3, false],
    ['welcome1', 2, true],
  ] as const) {
    await soon(ask(api, 'wifiConfig', { ...wifi, password }))
    // Long enough for the monitor to try the network and to connect to the server again.
    await pass(12_000)
    expect(await soon(ask(api, 'getWifiStatus', { deviceType: 38 }, wifiSetup))).toEqual({ ok: true, data: { status } })
    expect(monitor.online).toBe(online)
  }
  // The wrong password is the beginning of the right one, so one search covers both.
  expect(JSON.stringify(monitor.sent)).not.toContain('welcome')

  const states: boolean[] = []
  api.onBLEConnectionStateChange(address, (state) => states.push(isUp(state)))
  // Switching off Bluetooth on the phone must end the link and be reported exactly once.
  world.phone.change({ bluetooth: false })
  expect([states, isUp(api.getConnectionState())]).toEqual([[false], false])
})

test('a world that was closed overnight has the same nights in the morning as one that stayed open', () => {
  // Spied on the prototype, so that the servers of both worlds are caught, including the one
  // created later.
  const taken = vi.spyOn(DeviceServer.prototype, 'takeNight')
  // Keyed by device and side. If a side delivers several nights, the last one is kept.
  const nights = () => new Map(taken.mock.calls.map(([{ deviceId }, side, night]) => [`${deviceId} ${side}`, night]))
  // Copied before the clock moves, so it holds the world as it was at 23:30.
  const memory = structuredClone(world.memory)
  vi.advanceTimersByTime(10 * 60 * MS_PER_MINUTE)
  const wentOn = nights()
  taken.mockClear()
  // The clock stands at 09:30 now, but the memory is ten hours old. The new world has to make up
  // the missed nights while it is being created, since no time passes before the comparison.
  createWorld(undefined, memory)
  expect(nights()).toEqual(wentOn)
  expect(wentOn.size).toBe(8)
  // 490 records are 8 hours 10 minutes on the right side of the mattress.
  expect(wentOn.get('38000001 1')?.summary.recordCount).toBe(490)
})

test('a sleeper can stay away for days, and then sleeps every night again', () => {
  const arrive = vi.spyOn(world.server.nights, 'arrive')
  const nightsIn = (days: number) => {
    // Cleared on each call, so only the nights of the given days are counted.
    arrive.mockClear()
    vi.advanceTimersByTime(days * 24 * 60 * MS_PER_MINUTE)
    return arrive.mock.calls.filter(([userId, { summary }]) => userId === 1001 && summary.deviceId === '38000001')
      .length
  }
  const monitor = world.devices.find('R600000000038')
  monitor.depart()
  // The night in progress when the sleeper leaves may still arrive. This day lets it pass, and its
  // count is ignored.
  nightsIn(1)
  expect(nightsIn(5)).toBe(0)
  // Moving the sleeper back into bed ends the journey.
  monitor.move('awake')
  expect(nightsIn(3)).toBe(3)
})

test('eight hours of live data are simulated in a moment', async () => {
  const { api } = await connect()
  let heard = 0
  api.registerRealDataCallback(() => heard++)
  await soon(ask(api, 'startRealData', leftSide))
  vi.advanceTimersByTime(8 * 60 * MS_PER_MINUTE)
  // Eight hours have 28,800 seconds and the data comes about once a second. The limit lies a
  // little lower to leave room for gaps.
  expect(heard).toBeGreaterThan(28_000)
})
