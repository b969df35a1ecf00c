/*
 * Tests the simulated monitor from the phone's side, through the same kit interface that an app
 * uses. A fresh world is built for each test on a fake clock, `connect` opens the sockets and logs
 * in, and `soon` moves the clock on so that answers can arrive. Nothing happens unless a test lets
 * time pass.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ask, type Kit } from '../../src/platform/kit/kit'
import type { LiveData } from '../../src/platform/kit/monitorTcpApi'
import type { SocketClient } from '../../src/platform/kit/sockets'
import { createWorld, type World } from '../world'

const MINUTE = 60_000
const mattress = { deviceId: '38000001', networkDeviceId: '38000001', deviceType: 38 }
const leftSide = { ...mattress, serialNumber: 0 }
const anna = { deviceType: 38, userId: 1001, password: 'moonlight1' }

let world: World
let kit: Kit

beforeEach(() => {
  // The fake clock has to be in place before the world is created, so that the world starts at
  // this time, half past eleven at night.
  vi.useFakeTimers({ now: new Date(2025, 4, 1, 23, 30) })
  world = createWorld()
  kit = world.kit.page
})
afterEach(() => {
  // Comes before the check, which may throw and would then leave the fake clock on for the next
  // test.
  vi.useRealTimers()
  expect(world.errors).toEqual([])
})

/** Lets time pass until the answer is there. */
async function soon<T>(answer: Promise<T>): Promise<T> {
  // The question is already asked when this runs. Four seconds outlast the three after which a
  // device without power refuses, and the async variant lets promises settle between timers.
  await vi.advanceTimersByTimeAsync(4000)
  return answer
}

const opened = (socket: SocketClient) => new Promise<boolean>((answer) => socket.open(3000, true, answer))

/** As the app does it: the device server names the node, the node asks who is there. */
async function connect(login = anna) {
  const server = new kit.SocketClient('tcp.velorenta.example', 9010)
  expect(await soon(opened(server))).toBe(true)
  const node = await soon(ask(new kit.tcpCommonApi2.SocketClientApi2(server), 'getIP', mattress))
  if (!node.ok) throw new Error('no node')
  const socket = new kit.SocketClient(node.data.ip, node.data.port)
  expect(await soon(opened(socket))).toBe(true)
  const answer = await soon(ask(new kit.TallorCommonWAN(socket), 'loginByUser', login))
  const api = new kit.R600TcpApi(socket)
  // A refused login skips this step but still returns the api, so that a test can try commands
  // without permission.
  if (answer.ok) await soon(ask(api, 'attendDeviceNetwork', mattress))
  return { socket, api, answer }
}

test('a login with a wrong password may not speak to a device', async () => {
  const { api, answer } = await connect({ ...anna, password: 'sunshine1' })
  expect(answer).toEqual({ ok: false, code: 1 })
  expect(await soon(ask(api, 'startRealData', leftSide))).toMatchObject({ ok: false })
})

test('every socket hears the live data of a side, until the one that asked for it drops', async () => {
  const first = await connect()
  const second = await connect()
  const heard: LiveData[][] = [[], []]
  first.api.registerRealDataCallback((data) => heard[0].push(data))
  second.api.registerRealDataCallback((data) => heard[1].push(data))
  await soon(ask(first.api, 'startRealData', leftSide))
  await vi.advanceTimersByTimeAsync(20_000)
  expect(heard[1]).toEqual(heard[0])
  expect(heard[0][0]).toMatchObject({ serialNumber: 0, realDataList: [{ status: 1, heartRate: 255, breathRate: 255 }] })
  // About 24 seconds have passed since the question, 4 in `soon` and 20 after it, enough for a
  // 21st report at roughly one a second.
  const [{ heartRate }] = heard[0][20].realDataList
  expect(heartRate).toBeGreaterThan(50)

  first.socket.close()
  // Lets the closing take effect before the reports are counted.
  await vi.advanceTimersByTimeAsync(100)
  const before = heard[1].length
  await vi.advanceTimersByTimeAsync(20_000)
  expect(heard[1].length).toBe(before)
})

test('a device without power is told to be offline, refuses after three seconds, and comes back by itself', async () => {
  const { api } = await connect()
  const told: number[] = []
  api.registerOnlineStatusCallback(({ onlineStatus }) => told.push(onlineStatus))
  const monitor = world.devices.find('R600000000038')
  monitor.pullPlug()
  // Not wrapped in `soon`, which would skip past the moment at 2.9 seconds when the answer must
  // still be open.
  const asked = ask(api, 'startRealData', leftSide)
  let answered = false
  asked.then(() => {
    answered = true
  })
  await vi.advanceTimersByTimeAsync(2900)
  expect(answered).toBe(false)
  expect(await soon(asked)).toEqual({ ok: false, code: 13 })

  monitor.plugIn()
  await vi.advanceTimersByTimeAsync(12_000)
  // Exactly one message for going offline and one for coming back, without repeats.
  expect(told).toEqual([0, 1])
  expect(await soon(ask(api, 'startRealData', leftSide))).toMatchObject({ ok: true })
})

test('eight hours of live data pass in a moment', async () => {
  const { api } = await connect()
  let heard = 0
  api.registerRealDataCallback(() => heard++)
  await soon(ask(api, 'startRealData', leftSide))
  // The synchronous variant doesn't let promises settle between timers, so the reports have to
  // come from timers alone.
  vi.advanceTimersByTime(8 * 60 * MINUTE)
  // Eight hours are 28,800 seconds, so this expects close to one report a second.
  expect(heard).toBeGreaterThan(28_000)
})
