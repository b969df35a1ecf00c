/*
 * Tests connections between phones and simulated devices through the kit's Bluetooth objects: who
 * can find and connect a device, what interrupts an attempt, and which answers and push messages
 * get through. Before each test a new world is opened and its phone starts Bluetooth, without
 * which connecting is refused. Further phones join the same world, so they compete for the same
 * devices. Time is simulated, so a test has to let it pass before an answer can arrive.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { ask } from '../../src/platform/kit/ask'
import { hasConnected, isUp } from '../../src/platform/kit/bluetoothAnswers'
import { type BluetoothApi, wifiSetup } from '../../src/platform/kit/bluetoothApi'
import { openWorld, pass, soon } from '../../tests/world'
import type { Family } from '../devices/commands'
import { Device } from '../devices/device'
import { anotherPhone, type World } from '../world'
import { bluetoothApi } from './bluetooth'
import type { KitObjects } from './kit'
import { KitPage } from './page'

const MATTRESS = 'R600000000038'
const ADDRESS = 'A4:C1:38:00:00:38'

let world: World

const start = ({ page }: KitObjects) =>
  soon(new Promise<number>((answer) => page.pillowBleApi.initBle(undefined, true, answer)))

/**
 * The second phone has a page of its own and therefore has to start Bluetooth itself.
 */
async function secondPhone() {
  const { kit } = anotherPhone(world)
  await start(kit)
  return kit
}

beforeEach(async () => {
  world = openWorld()
  await start(world.kit)
})

const connect = (api: BluetoothApi, address = ADDRESS) =>
  new Promise<boolean>((resolve) => api.connectDevice(address, 3000, (answer) => resolve(hasConnected(answer))))

/**
 * The scan reports a device again every 500 milliseconds, so the names are gathered in a set.
 */
async function found({ page: { pillowBleApi: adapter } }: KitObjects) {
  const names = new Set<string>()
  adapter.scanBleDevices(1000, true, ({ name }) => void names.add(name))
  await pass(1000)
  return [...names]
}

test('a page that has not started Bluetooth finds and reaches nothing', async () => {
  const { kit } = anotherPhone(world)
  expect(await found(kit)).toEqual([])
  expect(await soon(connect(kit.page.r600BleApi))).toBe(false)
})

test('a device has one connection at a time: other phones can neither find nor connect it', async () => {
  const otherKit = await secondPhone()
  const [own, other] = [world.kit, otherKit].map(({ page }) => page.r600BleApi)
  expect(await soon(connect(own))).toBe(true)
  expect(await found(otherKit)).not.toContain(MATTRESS)
  expect(await soon(connect(other))).toBe(false)
  own.closeConnection()
  // Closing the connection is enough for the device to advertise again.
  expect(await found(otherKit)).toContain(MATTRESS)
  expect(await soon(connect(other))).toBe(true)
  expect(isUp(own.getConnectionState())).toBe(false)
})

test.each<[what: string, happens: () => void]>([
  ['Bluetooth goes off', () => world.phone.change({ bluetooth: false })],
  ['the device is carried away', () => world.devices.find(MATTRESS).carry(false)],
  ['another phone is faster', () => world.devices.find(MATTRESS).radio.holdElsewhere(true)],
])('connecting fails when %s meanwhile', async (_, happens) => {
  const { r600BleApi } = world.kit.page
  const connected = connect(r600BleApi)
  // Connecting takes 500 milliseconds, so after 100 the attempt is still open. The conditions are
  // checked again when it ends, and that second check is what these cases are about.
  await pass(100)
  happens()
  expect(await soon(connected)).toBe(false)
  expect(isUp(r600BleApi.getConnectionState())).toBe(false)
})

test('a kit object has one connection at a time: the last device that was asked for gets it', async () => {
  const second = world.devices.add('R600')
  const { r600BleApi } = world.kit.page
  // Both calls are made before either is answered. The second raises the number of the latest
  // attempt to 2, so the first, with number 1, may no longer open the link and answers false.
  const answers = [connect(r600BleApi), connect(r600BleApi, second.state.deviceMac)]
  expect(await soon(Promise.all(answers))).toEqual([false, true])
  expect(await soon(ask(r600BleApi, 'getDeviceInfo', { deviceType: 38 }, wifiSetup))).toMatchObject({
    data: { deviceId: '38000002' },
  })
  expect(world.devices.find(MATTRESS).radio.linked).toBe(false)
})

// A connected device no longer advertises, so the second delivery can't find it nearby. It still
// answers true because the answer is read from the open link and not from the search.
test('an answer that is delivered twice is the same both times', async () => {
  world.faults.set('r600BleApi.connectDevice', { twice: true })
  const answers: boolean[] = []
  world.kit.page.r600BleApi.connectDevice(ADDRESS, 3000, (answer) => answers.push(hasConnected(answer)))
  await pass(2000)
  expect(answers).toEqual([true, true])
})

test('a kit object connects only devices of its own family', async () => {
  expect(await soon(connect(world.kit.page.k650tvs3BleApi))).toBe(false)
  // Takes the expected error out of the list, since an error that is left there makes the test
  // fail.
  expect(world.errors.splice(0)).toEqual(['k650tvs3BleApi does not speak to Smart mattress R600'])
})

test('a fault can be set for one device, and then affects all its operations', async () => {
  const second = world.devices.add('R600')
  const other = (await secondPhone()).page.r600BleApi
  const { r600BleApi } = world.kit.page
  await soon(Promise.all([connect(r600BleApi), connect(other, second.state.deviceMac)]))
  // Planned after both phones are connected, so that the two losses fall on the questions below.
  // The mattress loses its first two answers and gives the third, while the second device, on the
  // other phone, answers in all three rounds.
  world.faults.set(MATTRESS, { lost: true }, 2)
  const askBoth = () =>
    soon(Promise.all([r600BleApi, other].map((api) => ask(api, 'getWifiStatus', { deviceType: 38 }, wifiSetup)))).then(
      (answers) => answers.map(({ ok }) => ok),
    )
  expect([await askBoth(), await askBoth(), await askBoth()]).toEqual([
    [false, true],
    [false, true],
    [true, true],
  ])
})

/** The three forms of registrations that the families use. */
interface TalkingApi extends BluetoothApi {
  registRealtimeDataCallback(hear: (rates: number[]) => void): number
  unregistRealtimeDataCallback(hear?: (rates: number[]) => void): void
  registDeviceStatusCallback(record: { handler: (status: number) => void }): number
  unregistDeviceStatusCallback(): void
  registerPostMessage(hear: (type: number, data: object) => void): void
}
class Talker extends Device<Device['state'], TalkingApi> {}
/**
 * A registration with a counterpart can have several handlers, which are removed by it. `null`
 * means that there is none, and a later handler takes the place of the former.
 */
const talkers: Family<Talker, TalkingApi> = {
  commands: {},
  registrations: {
    registRealtimeDataCallback: 'unregistRealtimeDataCallback',
    registDeviceStatusCallback: 'unregistDeviceStatusCallback',
    registerPostMessage: null,
  },
}

test('push messages of a device reach the handlers of its connection, in each form of registration', async () => {
  // Sets the flag directly instead of calling `initBle`, which this test isn't about.
  const page = Object.assign(new KitPage(world), { isBluetoothStarted: true })
  // The name has to be the mattress's own kit object, or connecting would be refused, though the
  // family is made up.
  const api = bluetoothApi(page, 'r600BleApi', talkers)
  const device = world.devices.find<Talker>(MATTRESS)
  const [rates, more, status, former, message] = Array.from({ length: 5 }, () => vi.fn())
  api.registRealtimeDataCallback(rates)
  api.registRealtimeDataCallback(more)
  api.registDeviceStatusCallback({ handler: status })
  api.registerPostMessage(former)
  api.registerPostMessage(message)
  const talk = () => {
    device.tell('registRealtimeDataCallback', [61, 14])
    device.tell('registDeviceStatusCallback', 1)
    device.tell('registerPostMessage', 65, { sleepFlag: 1 })
  }
  // Talks four times: before connecting, while connected, after two handlers were removed, and
  // after the link was dropped. Only the second and third can be heard.
  talk()
  expect(await soon(connect(api))).toBe(true)
  talk()
  api.unregistRealtimeDataCallback(more)
  api.unregistDeviceStatusCallback()
  talk()
  device.radio.drop()
  talk()
  // `rates` and `message` hear both talks, 2 each. `more` and `status` are removed after the first
  // of them, so they have 1. `former` was replaced before the connection and has 0.
  expect([rates, more, status, former, message].map(({ mock }) => mock.calls.length)).toEqual([2, 1, 1, 0, 2])
  expect([rates.mock.lastCall, message.mock.lastCall]).toEqual([[[61, 14]], [65, { sleepFlag: 1 }]])
})
