/*
 * Drives `phone` against a simulated phone and checks what passes between them in both directions.
 * Requests go out through `phone`; answers come from `world`, whose faults change how a topic is
 * answered, or are fed in by hand through `window.dataReceived`. Each test imports the bridge
 * anew, because its modules keep state between calls.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { World } from '../../../sim/world'
import { openWorld, pass } from '../../../tests/world'
import { env } from '../config'

let world: World
let phone: typeof import('./phone').phone

/**
 * Looks the function up at each call, because every new import of `./phone` puts another
 * `dataReceived` on `window`.
 */
const receive = (frame: unknown) => (window as unknown as { dataReceived(frame: unknown): void }).dataReceived(frame)
const give = (payload: object) => receive({ payload })

beforeEach(async () => {
  // The order matters: texts loaded before the reset would fill a copy of the i18n module that the
  // newly imported `phone` doesn't use.
  vi.resetModules()
  await (await import('../../i18n')).loadTexts('en-us')
  phone = (await import('./phone')).phone
  // The tests below write out the message id 841730250, which begins with the last eight digits of
  // this time.
  world = openWorld(new Date(1709884173025))
})

afterEach(() => {
  vi.restoreAllMocks()
})

test('a request is sent in the frames that phones know', () => {
  const listener = vi.fn()
  window.android = { dataReceived: listener }
  phone.ask('network/status')
  expect(listener.mock.calls.flat()).toEqual([
    'eyJvcGVyIjoic3Vic2NyaWJlIiwicGF5bG9hZCI6eyJ0b3BpYyI6InJlc3BvbnNlL25ldHdvcmsvc3RhdHVzIn19',
    'eyJvcGVyIjoicHVibGlzaCIsInBheWxvYWQiOnsidG9waWMiOiJyZXF1ZXN0L25ldHdvcmsvc3RhdHVzIiwibXNnSUQiOiI4NDE3MzAyNTAifX0=',
  ])
})

// All twelve requests share the reply topic `response/secure/get`, so only the message id tells
// their answers apart. A mix-up would show as the value of another key.
test('each answer reaches its request, in any order, even if all were sent within one millisecond', async () => {
  const keys = Array.from('abcdefghijk夜')
  for (const key of keys) world.phone.memory.secure[key] = `value of ${key}`
  world.faults.set('secure/get', { late: 500 }, 1)
  const answers = Promise.all(keys.map((key) => phone.ask('secure/get', { key })))
  await pass(1000)
  expect(await answers).toEqual(keys.map((key) => ({ ok: true, data: { value: `value of ${key}` } })))
})

test('an answer is read from the frames that phones send, in any language', async () => {
  // The simulated phone stays silent, so that the frame below is the only answer.
  world.faults.set('secure/get', { silent: true })
  const answer = phone.ask('secure/get', { key: 'a' })
  receive(
    'eyJwYXlsb2FkIjp7InRvcGljIjoicmVzcG9uc2Uvc2VjdXJlL2dldCIsIm1zZ0lEIjoiODQxNzMwMjUwIiwiZGF0YSI6eyJ2YWx1ZSI6IuWknCJ9fX0=',
  )
  expect(await answer).toEqual({ ok: true, data: { value: '夜' } })
})

test('phones may answer with an object, a number as id and no status', async () => {
  world.faults.set('network/status', { silent: true })
  const answer = phone.ask('network/status')
  // This id belongs to no request here. If ids weren't compared, its status -3 would end the
  // request as a failure.
  give({ topic: 'response/network/status', msgID: 999999999, status: -3 })
  // `exchange` compares ids with `===` to a text, so the number must have become one by then. The
  // missing status counts as success.
  give({ topic: 'response/network/status', msgID: 841730250, data: { status: 1 } })
  expect(await answer).toEqual({ ok: true, data: { status: 1 } })
})

test('unreadable frames and notices are ignored', () => {
  const listener = vi.fn()
  phone.on('system/volumeChanged', listener)
  for (const frame of ['%', btoa('{"payload'), btoa('null'), null, {}, { payload: null }]) receive(frame)
  // None of these holds a volume, so the reader returns undefined and the listener isn't called.
  // The text '40' below is read as the number 40.
  for (const data of [undefined, null, 'loud', {}]) give({ topic: 'post/system/volumeChanged', data })
  give({ topic: 'post/system/volumeChanged', data: { volume: '40' } })
  expect(listener.mock.calls).toEqual([[{ volume: 40 }]])
})

test('a success without its data is a failure', async () => {
  // The reader finds nothing in null, and as there is no status to pass on, the failure gets -3.
  world.faults.set('other/timeMode', { answer: null })
  const answer = phone.ask('other/timeMode')
  await pass(100)
  expect(await answer).toEqual({ ok: false, status: -3, message: 'Failed' })
})

test('a change of the password leaves no trace in the log', async () => {
  const lines = vi.spyOn(console, 'log')
  const param = { password: 'moonlight1', newPassword: 'starlight2', newPassword2: 'starlight2' }
  const url = `${env.kelvanorHost.OTHER}/pro/account/pwd/reset`
  phone.ask('network/data', { method: 'get', url, header: {}, param, contentType: 1 })
  await pass(100)
  // Shows that the request was logged at all; with an empty log the next check would pass too.
  expect(JSON.stringify(lines.mock.calls)).toMatch(/request\/network\/data/)
  expect(JSON.stringify(lines.mock.calls)).not.toMatch(/moonlight1|starlight2|pwd/)
})

test('messages that came before the first listener are delivered to it', () => {
  const volumes: number[] = []
  for (const volume of [3, 7]) give({ topic: 'post/system/volumeChanged', data: { volume } })
  phone.on('system/volumeChanged', ({ volume }) => volumes.push(volume))
  phone.on('system/volumeChanged', ({ volume }) => volumes.push(volume))
  // The first listener uses up the waiting messages; [3, 7, 3, 7] would mean that the second got
  // them again.
  expect(volumes).toEqual([3, 7])
})

test('the page unsubscribes when its last listener goes', () => {
  const heard: string[] = []
  const stops = ['home', 'player'].map((screen) =>
    phone.on('system/volumeChanged', ({ volume }) => heard.push(`${screen} ${volume}`)),
  )
  world.phone.change({ volume: 20 })
  // `player` still listens to the topic, so no `unsubscribe` is sent and 30 reaches it.
  stops[0]()
  world.phone.change({ volume: 30 })
  expect(heard).toEqual(['home 20', 'player 20', 'player 30'])
  stops[1]()
  expect([...world.phone.subscribed]).toEqual([])
})

// The search for `ble` in the topic is case-sensitive, so `system/requestBlePermission` gets the
// general timeout text. A status without a text of its own, such as -77, reads "Failed".
test.each([
  ['network/status', -4, 'No Network Connection'],
  ['network/status', -2, 'Request Timeout'],
  ['ble/enable', -4, 'Please Go to Phone System "Settings > Bluetooth > Open"'],
  ['ble/enable', -2, 'Device Connection Failed'],
  ['ble/enable', -1, 'Bluetooth Disconnected'],
  ['system/requestBlePermission', -2, 'Request Timeout'],
  ['other/timeMode', -5, 'Failed'],
  ['other/timeMode', -77, 'Failed'],
] as const)('%s refused with %i reads "%s"', async (topic, status, message) => {
  world.faults.set(topic, { refuse: status })
  const answer = phone.ask(topic)
  await pass(100)
  expect(await answer).toEqual({ ok: false, status, message })
})
