/*
 * Checks against a simulated bed that a movement started by the app comes to an end, and which
 * taps are sent, dropped or failed. Before each test a new world is opened and the controls of one
 * bed are built in it. The tests act through `bed` and `link` and compare with `twin`, the
 * simulated bed, which knows the keys received and the true position. A fault has to be set before
 * the command it is meant to hit.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import type { Bed as Twin } from '../../../../sim/devices/monitors/bed'
import type { Fault } from '../../../../sim/faults'
import type { World } from '../../../../sim/world'
import { deviceOf, openApp } from '../../../../tests/nearby'
import { openWorld, pass, soon } from '../../../../tests/world'
import { MS_PER_MINUTE, MS_PER_SECOND } from '../../../platform/time/units'
import type { Bed } from '../../capabilities/bed'
import type { Controls } from '../../capabilities/controls'

const device = deviceOf('FJR350')

/**
 * Assigned anew before each test. The table of breaks is built earlier, when these are still
 * undefined, so its entries must read them inside their functions.
 */
let world: World
let twin: Twin
let bed: Bed
let link: Controls['link']
let logOut: () => void

/** The keys that the bed has received. */
const keys = () =>
  twin.sent
    .filter(({ operation }) => operation === 'telecontrol')
    .map(({ record }) => (record as { data: { keycode: number } }).data.keycode)
/**
 * `after` is how many commands pass unharmed first. With `fault({ refuse: 5 }, 3, 1)` the key that
 * starts the movement gets through, and the next three commands, the stop and its repeats, are
 * refused.
 */
const fault = (fault: Fault, times = 1, after = 0) => world.faults.set('FJR0000000058.telecontrol', fault, times, after)

beforeEach(async () => {
  world = openWorld('2024-03-08T21:00:00')
  twin = world.devices.find<Twin>(device.deviceName)
  await openApp(world, world.server.accounts.named('omar@example.com')?.userId)
  const { controlsOf, letGoOfDevices, loadFamilies } = await import('../../capabilities/controlsOf')
  await loadFamilies([device])
  const controls = controlsOf(device) as Controls & { bed: Bed }
  bed = controls.bed
  link = controls.link
  logOut = letGoOfDevices
})

const connect = () => soon(link.connect())

/** What happens while the user holds the key that raises the back, and after how many milliseconds they release it. */
const breaks: [name: string, held: number, happens: () => unknown][] = [
  ['nothing comes between', 3000, () => {}],
  ['it is lifted at once', 0, () => {}],
  ['the back has reached its limit', 30_000, () => {}],
  ['the page goes first', 3000, () => setTimeout(bed.leave, 2000)],
  ['the link is lost', 3000, () => setTimeout(() => twin.radio.drop(), 2000)],
  ['the phone is carried away', 3000, () => setTimeout(() => twin.carry(false), 2000)],
  ['Bluetooth goes off', 3000, () => setTimeout(() => world.phone.change({ bluetooth: false }), 2000)],
  ['its user is logged out', 3000, () => setTimeout(logOut, 2000)],
  ['the key is answered late', 500, () => fault({ late: 1900 })],
  ['the answer to the key is lost', 500, () => fault({ lost: true })],
  ['the key is refused', 500, () => fault({ refuse: 6 })],
  ['the stop is refused', 3000, () => fault({ refuse: 5 }, 3, 1)],
  ['the stop is not heard', 3000, () => fault({ silent: true }, 2, 1)],
  ['the stop is answered late', 3000, () => fault({ late: 4000 }, 1, 1)],
]

// The back rises by 25 a second, and 40 more are allowed for a late stop: held for 3000 ms it may
// reach 75 + 40 = 115, and for 30 seconds no more than the limit of 550. The position is compared
// again a minute later, since a bed that only paused would pass the first check.
test.each(breaks)('the back is raised, and %s: the bed stops', async (_, held, happens) => {
  await connect()
  happens()
  const release = bed.hold('back', 'up')
  await pass(held)
  release()
  await pass(5 * MS_PER_SECOND)
  expect(twin.motors.moving).toBe(false)
  const at = twin.motors.at('back')
  expect(at).toBeLessThanOrEqual(Math.min(550, (held * 25) / MS_PER_SECOND + 40))
  await pass(60 * MS_PER_SECOND)
  expect(twin.motors.at('back')).toBe(at)
  // Some breaks end the connection, and then the app can't be expected to know where the bed came
  // to rest.
  if (link.state === 'connected') expect(bed.state).toEqual({ back: at, legs: 0, moving: false })
})

// The twin is moved directly, so no key of the app is involved. At 25 a second the legs are at 100
// after 4 seconds and reach 300 after 12, well within the 20 seconds that follow.
test('the bed reports its position, also when the phone hasn’t moved it', async () => {
  expect(bed.state).toBeUndefined()
  await connect()
  expect(bed.state).toEqual({ back: 0, legs: 0, moving: false })
  twin.motors.move('legs', 300)
  await pass(4 * MS_PER_SECOND)
  expect(bed.state).toEqual({ back: 0, legs: 100, moving: true })
  await pass(20 * MS_PER_SECOND)
  expect(bed.state).toEqual({ back: 0, legs: 300, moving: false })
})

// The back needs 120 / 25, nearly 5 seconds, so the report of its end falls after the fault set at
// 1 second. Without asking, the app would go on showing a moving bed.
test('if the last report of a movement is lost, the app asks for the position', async () => {
  await connect()
  bed.go('sleepAid')
  await pass(MS_PER_SECOND)
  world.faults.set('fjr350BleApi.registerWorkMode', { silent: true })
  await pass(10 * MS_PER_SECOND)
  expect(bed.state).toEqual({ back: 120, legs: 80, moving: false })
})

describe('when the phone is locked', () => {
  /** The answers to the first attempts to stop the bed. */
  const refused = (times: number) => fault({ refuse: 5 }, times, 1)

  // Two taps wait for the connection and a third joins them just before the lock. The connection
  // still comes about, but no key may follow: a bed that starts moving minutes after the tap would
  // surprise whoever lies in it.
  test('a tap that the bed hasn’t got by then is dropped', async () => {
    const outcomes = [bed.go('read'), bed.step('legs', 'up')]
    await pass(10)
    const late = bed.go('sitUp')
    world.phone.lock()
    await pass(2 * MS_PER_MINUTE)
    world.phone.foreground()
    expect(await soon(Promise.all([...outcomes, late]))).toEqual(['dropped', 'dropped', 'dropped'])
    expect([link.state, keys()]).toEqual(['connected', []])
  })

  // The first command passes and the next two are refused, so only the third attempt to stop
  // succeeds, and it must come while the phone is locked.
  test('a refused stop is repeated at once, since the timers stand still', async () => {
    await connect()
    refused(2)
    const release = bed.hold('back', 'up')
    await pass(MS_PER_SECOND)
    release()
    world.phone.lock()
    await pass(MS_PER_SECOND)
    expect(twin.motors.moving).toBe(false)
  })

  // The silent fault swallows the stop, so the bed is still moving after ten minutes. On return
  // the owed stop, 0, has to go out before the new movement, 22; the other way round it would end
  // what the user just asked for.
  test('a stop that failed until then comes first when the user is back, also during the longest movement', async () => {
    await connect()
    bed.go('stretch')
    await pass(MS_PER_SECOND)
    fault({ silent: true })
    bed.stop()
    world.phone.lock(true)
    await pass(10 * MS_PER_MINUTE)
    expect(twin.motors.moving).toBe(true)
    world.phone.foreground()
    bed.go('flat')
    await pass(200)
    expect(keys()).toEqual([25, 0, 22])
  })

  test('the user sees the bed as it is when they are back', async () => {
    await connect()
    world.phone.lock(true)
    twin.motors.move('back', 300)
    await pass(MS_PER_MINUTE)
    world.phone.foreground()
    await pass(MS_PER_SECOND)
    expect(bed.state).toEqual({ back: 300, legs: 0, moving: false })
  })
})

// The answer to the first key takes 1500 ms, but the stop is expected at the bed 250 ms after that
// key. So a stop can't wait in line behind an unanswered command, while `second` does wait and is
// dropped.
test('a stop is sent at once, and drops a waiting movement', async () => {
  await connect()
  fault({ late: 1500 })
  bed.go('read')
  await pass(100)
  const second = bed.go('sitUp')
  await pass(100)
  const stopped = bed.stop()
  await pass(50)
  expect([keys(), twin.motors.moving]).toEqual([[20, 0], false])
  expect(await soon(Promise.all([second, stopped]))).toEqual(['dropped', 'done'])
  expect(keys()).toEqual([20, 0])
})

// While the first key is under way, a newer tap takes the place of the waiting one: `flat` gives
// way to `sitUp`, and its 22 never reaches the bed. `go` is handed to `map` bare, so it must work
// without `this` and ignore the index.
test('of several quick taps only the first and the last are sent', async () => {
  await connect()
  const outcomes = (['read', 'flat', 'sitUp'] as const).map(bed.go)
  expect(await soon(Promise.all(outcomes))).toEqual(['done', 'dropped', 'done'])
  for (let tap = 0; tap < 3; tap++) bed.step('legs', 'up')
  bed.step('back', 'down')
  await pass(5 * MS_PER_SECOND)
  expect(keys()).toEqual([20, 23, 2, 1, 2])
})

test('a locked bed refuses movements, but accepts a stop', async () => {
  await connect()
  bed.go('read')
  await pass(2 * MS_PER_SECOND)
  twin.motors.lock(true)
  expect(await soon(bed.go('flat'))).toBe('failed')
  expect(await soon(bed.stop())).toBe('done')
  expect(twin.motors.moving).toBe(false)
})

describe('before the bed is connected', () => {
  const searches = () => world.faults.messages.get('fjr350BleApi.connectDevice')?.times ?? 0

  // The raised back is released before there is a connection, so neither its key nor a stop is
  // sent for it. The second hold is still pressed when the bed connects; its key goes out, and the
  // 0 follows on release. All of them share one search.
  test('taps wait for one connection and are sent in order, without movements that have ended', async () => {
    bed.go('read')
    await pass(10)
    bed.hold('back', 'up')()
    bed.step('legs', 'up')
    await pass(10)
    const release = bed.hold('back', 'down')
    await pass(5 * MS_PER_SECOND)
    release()
    await pass(MS_PER_SECOND)
    expect([keys(), searches()]).toEqual([[20, 2, 1, 0], 1])
  })

  // In the first round the stop drops the two movements before it, so it alone is left to fail.
  // Without a stop both movements wait until the connection fails.
  test('all waiting taps fail if the bed is out of reach', async () => {
    twin.carry(false)
    const outcomes = [bed.go('read'), bed.step('back', 'up'), bed.stop()]
    expect(await soon(Promise.all(outcomes), 11 * MS_PER_SECOND)).toEqual(['dropped', 'dropped', 'failed'])
    expect(await soon(Promise.all([bed.go('read'), bed.step('back', 'up')]), 11 * MS_PER_SECOND)).toEqual([
      'failed',
      'failed',
    ])
  })

  // Even the stop is dropped here, because no movement was ever sent that it would have to end.
  test('waiting taps are dropped when the user leaves', async () => {
    bed.go('read')
    bed.stop()
    bed.step('back', 'up')
    bed.leave()
    await pass(20 * MS_PER_SECOND)
    expect(keys()).toEqual([])
  })

  // Here the bed was set moving by the app, so leaving must not drop the stop. It outlasts more
  // than 12 seconds out of reach and is sent once the bed is near again.
  test('the stop of a moving bed is sent even after the user has left', async () => {
    await connect()
    bed.go('stretch')
    await pass(3 * MS_PER_SECOND)
    twin.carry(false)
    await pass(MS_PER_SECOND)
    bed.stop()
    bed.leave()
    await pass(12 * MS_PER_SECOND)
    expect(twin.motors.moving).toBe(true)
    twin.carry(true)
    await pass(5 * MS_PER_SECOND)
    expect([keys(), twin.motors.moving]).toEqual([[25, 0], false])
  })
})

// Both use the same Bluetooth interface of the bed. The movement at the end shows that the motors
// still obey after the Wi-Fi attempt has ended.
test('the Wi-Fi of a bed can be changed while the app is connected to its motors', async () => {
  await connect()
  const { Attempt } = await import('../../attempt')
  const { byBluetooth } = await import('../../onboarding/byBluetooth')
  const wifi = byBluetooth(device, () => window.tallorbase.fjr350BleApi)
  const attempt = new Attempt()
  const home = { ssid: 'Attic', password: 'goodnight' }
  expect(await soon(wifi.configure(attempt, home), 12 * MS_PER_SECOND)).toMatchObject({ wifiName: 'Attic' })
  attempt.end()
  expect(await soon(bed.go('read'))).toBe('done')
})
