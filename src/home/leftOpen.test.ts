/*
 * Leaves the app open for hours, in front or in the background, and checks what its user finds on
 * return. The tests take away the network, Bluetooth, the server or the monitor itself, or give
 * the monitor to another user, and then bring the phone back. Two things must hold together: the
 * user's own nights arrive by themselves and once, and nothing is taken from a monitor that now
 * belongs to somebody else. The helper look ends in the background, so it can be called again and
 * again as a series of short visits.
 */
import { expect, test } from 'vitest'
import type { Monitor } from '../../sim/devices/monitors/monitor'
import type { Fault } from '../../sim/faults'
import type { Kind } from '../../sim/models'
import type { World } from '../../sim/world'
import { arrivalsOf, deviceOf } from '../../tests/nearby'
import { CHLOE, heartRate, NOAH, sleepOn, swapSides, takeOver, tap } from '../../tests/sleeper'
import { openWorld, pass, passHours, soon } from '../../tests/world'
import { commonCallWhenLogin } from '../devices/bound/loadDevices'
import { MS_PER_MINUTE } from '../platform/time/units'
import { useRoot } from '../store/root'
import { go } from '../ui/navigation'
import '../account/friends/FriendList.vue'
import '../app/TabShell.vue'
import './HomePage.vue'

/**
 * Changes both ways of reaching a monitor, so that one test can serve kinds with Bluetooth and
 * kinds with Wi-Fi.
 */
function reach(monitor: Monitor, isThere: boolean) {
  monitor.carry(isThere)
  if (isThere) monitor.wifi.start()
  else monitor.wifi.leave()
}

/** What the user reads when they look at their phone for two minutes. */
async function look({ phone }: World) {
  phone.foreground()
  await pass(2 * MS_PER_MINUTE)
  // The phone is in the background again before the text is read. A test that goes on to tap has
  // to take this into account or bring the phone to the front itself.
  phone.background()
  return document.body.textContent
}

test.each<Kind>(['R600', 'K650TVS2', 'W318T', 'KM350', 'W540A', 'TULME2T'])(
  'the user falls asleep beside the open home page, and the %s records one whole night',
  async (kind) => {
    const world = openWorld('2024-03-08T22:30:00')
    const monitor = await sleepOn(world, kind)
    monitor.move('asleep')
    reach(monitor, false)
    // Set before the load, so the page opens with a list that has failed and a monitor that is out
    // of reach. The fault stays until the monitor has been back for half an hour.
    world.faults.set('/pro/account/device/info', { refuse: 1 })
    await soon(commonCallWhenLogin())
    await go('/index')
    await passHours(3.5)

    // The monitor is back, and some time later the router restarts: then the devices load again.
    reach(monitor, true)
    await passHours(0.5)
    world.faults.clear()
    // Losing and regaining both connections is what makes the app load the devices again, this
    // time with a server that answers.
    world.phone.change({ network: 0, bluetooth: false })
    await pass(MS_PER_MINUTE)
    world.phone.change({ network: 2, bluetooth: true })
    await passHours(0.5)
    expect(document.body.textContent).not.toContain('more than three hours')
    world.phone.background()
    await passHours(1.5)
    expect(await look(world)).not.toContain('more than three hours')

    // Read just before the user gets up, because the report must end at this minute. toTimeString
    // begins with the hours, minutes and seconds, so five characters give a text such as 04:33.
    const end = new Date()
    monitor.move('away')
    await passHours(0.5)
    world.phone.foreground()
    await pass(MS_PER_MINUTE)
    // These only give their nights after a tap.
    if (['W540A', 'TULME2T'].includes(kind)) document.querySelector<HTMLElement>('.sync')?.click()
    await pass(MS_PER_MINUTE)
    expect(document.body.textContent).toContain(`22:30-${end.toTimeString().slice(0, 5)}`)
    // A recording that was interrupted and started again would arrive as more than one night or
    // with a later start.
    expect(world.server.nights.arrivals).toHaveLength(1)
  },
)

test.each<[Kind, boolean]>([
  ['R600', true],
  ['K650TVS2', false],
])('a user who returns to the %s in the morning is asked whether the night is over: %s', async (kind, isAsked) => {
  const world = openWorld('2024-03-08T21:50:00')
  const monitor = await sleepOn(world, kind)
  monitor.move('asleep')
  await go('/index')
  await pass(MS_PER_MINUTE)
  world.phone.background()
  const asked = []
  // At 1:21, 4:53, 5:10 and 6:24.
  for (const hours of [3.5, 3.5, 0.25, 1.2]) {
    // A look takes 2 minutes itself: 21:51 and 3.5 hours give 1:21, then 1:23 and 3.5 hours give
    // 4:53.
    await passHours(hours)
    // The page has to connect anew at each visit, so it can't answer from a connection that has
    // lasted all night.
    monitor.breakConnection()
    asked.push((await look(world))?.includes('more than three hours'))
  }
  expect(asked).toEqual([false, false, isAsked, isAsked])
  // Asking must not end anything: as long as the user hasn't answered, the monitor goes on
  // recording.
  expect(monitor.sent.map(({ operation }) => operation)).not.toContain('stopCollect')
})

test('after a day away from the pillow the user reads once that it isn’t connected, and not when it is again', async () => {
  const world = openWorld('2024-03-08T08:00:00')
  const pillow = await sleepOn(world, 'W318T')
  await go('/index')
  await pass(MS_PER_MINUTE)
  pillow.carry(false)
  for (let visit = 0; visit < 4; visit++) {
    await passHours(1.5)
    expect(await look(world)).toContain('Connection failed')
  }
  // One tap must clear the screen after four visits. If each visit had added its own dialog, three
  // would still be there.
  tap('Cancel')
  await pass(1000)
  expect(document.querySelector('[role=dialog]')?.textContent).toBe(undefined)

  // Cancelling doesn't silence the message for good: the next visit with the pillow away shows it
  // again. That dialog is left open on purpose, as it has to vanish by itself once the pillow is
  // back.
  await passHours(1.5)
  expect(await look(world)).toContain('Connection failed')
  pillow.carry(true)
  await passHours(1.5)
  expect(await look(world)).not.toContain('Connection failed')
})

test('the owner of a latex pillow reads only after a tap on “Reconnect” why it can’t be reached', async () => {
  const world = openWorld('2024-03-08T08:00:00')
  const pillow = await sleepOn(world, 'KM350')
  const isAsked = () => Boolean(document.querySelector('[role=dialog]'))
  const line = () => document.querySelector('.connection-line')?.textContent
  pillow.carry(false)
  await go('/index')
  await pass(MS_PER_MINUTE)
  // Unlike the W318T in the test before, this kind reports a lost connection in a line on the page
  // and opens no dialog by itself.
  expect([isAsked(), line()]).toEqual([false, expect.stringContaining('Is Not Connected')])

  pillow.carry(true)
  tap('Reconnect')
  await pass(MS_PER_MINUTE)
  expect(line()).toBeUndefined()
  pillow.carry(false)
  await pass(MS_PER_MINUTE)
  expect([isAsked(), line()]).toEqual([false, expect.stringContaining('Is Not Connected')])

  // This tap comes while the pillow is away, so it fails and owes the user a reason. The earlier
  // tap succeeded and left nothing to explain.
  tap('Reconnect')
  await pass(MS_PER_MINUTE)
  expect(isAsked()).toBe(true)
})

test('a user who has declined to switch Bluetooth on can still do so on the home page', async () => {
  const world = openWorld('2024-03-08T08:00:00')
  await sleepOn(world, 'W318T')
  await go('/index')
  await pass(MS_PER_MINUTE)
  // Stands for the user's answer when the app wants Bluetooth on: no at first, and yes before the
  // button in the line is clicked.
  world.phone.allowsBluetooth = false
  world.phone.change({ bluetooth: false })
  await passHours(1)
  const line = document.querySelector('.connection-line')
  expect(line?.textContent).toContain('Bluetooth Off')
  world.phone.allowsBluetooth = true
  line?.querySelector('button')?.click()
  await pass(MS_PER_MINUTE)
  // Nobody has lain down in this test, so this live state is the proof that the pillow is
  // connected again.
  expect(document.body.textContent).toContain('Off pillow')
})

const refuseAll = (world: World, fault: Fault) => {
  for (const name of [...world.faults.names, 'socketClientApi2.getIP', 'r600TcpApi.startRealData']) {
    // Takes the server's paths, which begin with a slash, and names with “Tcp” or “socket” in
    // them. r600TcpApi.startRealData is hit, w318tBleApi.getCollectStatus is not, so Bluetooth
    // goes on working.
    if (/^\/|Tcp|socket/.test(name)) world.faults.set(name, fault)
  }
}

test.each<[string, (world: World) => void]>([
  ['has no network', ({ phone }) => phone.change({ network: 0 })],
  ['is refused by all servers', (world) => refuseAll(world, { refuse: 1 })],
  ['gets no answer', (world) => refuseAll(world, { silent: true })],
])('a phone that %s all night asks ever more rarely, and again when its user is back', async (_, begin) => {
  const world = openWorld('2024-03-08T22:30:00')
  const mattress = await sleepOn(world, 'R600')
  mattress.move('asleep')
  await go('/index')
  await pass(MS_PER_MINUTE)
  const asked = () =>
    ['network/data', 'socketClient.open', 'r600TcpApi.startRealData'].map(
      (name) => world.faults.messages.get(name)?.times ?? 0,
    )
  // Counted before the trouble begins, so the requests of the normal start aren't held against the
  // phone.
  const before = asked()
  begin(world)
  // Comes after the trouble has begun, as otherwise the mattress could connect again at once and
  // the phone would have no reason to ask.
  mattress.breakConnection()
  await passHours(7)
  // Seven hours are 25,200 seconds, so fewer than 100 requests means more than 252 seconds between
  // them on average. This holds for each of the three names by itself.
  for (const [place, times] of asked().entries()) expect(times - before[place]).toBeLessThan(100)

  world.phone.background()
  world.faults.clear()
  world.phone.change({ network: 2 })
  await passHours(0.5)
  // A number with BPM behind it comes from live data, so the phone has connected again without a
  // tap.
  expect(await look(world)).toMatch(/\d\dBPM/)
})

test('after a night in flight mode a pillow’s night is fetched, also when Bluetooth is back before the network', async () => {
  const world = openWorld('2024-03-08T22:30:00')
  const pillow = await sleepOn(world, 'W318T')
  await go('/index')
  await pass(MS_PER_MINUTE)
  world.phone.change({ network: 0, bluetooth: false })
  world.phone.background()
  pillow.move('asleep')
  await passHours(7)
  pillow.move('away')
  await passHours(0.5)
  world.phone.foreground()
  // For one minute the phone can reach the pillow but not the server. The night must wait for the
  // network and not be given up after this first try.
  world.phone.change({ bluetooth: true })
  await pass(MS_PER_MINUTE)
  world.phone.change({ network: 2 })
  await pass(MS_PER_MINUTE)
  // The pillow was put to use one minute after 22:30, which makes 22:31 the start.
  expect(document.body.textContent).toContain('Sleep Period22:31')
})

test.each<Fault>([{ refuse: 500 }, { silent: true }])(
  'a pillow’s night comes by itself, also when the phone wakes up with a server that can’t list the devices yet (%o)',
  async (fault) => {
    const world = openWorld('2024-03-08T22:30:00')
    const pillow = await sleepOn(world, 'W318T')
    await go('/index')
    await pass(MS_PER_MINUTE)
    world.phone.background()
    pillow.move('asleep')
    await passHours(7)
    pillow.move('away')
    await passHours(0.5)
    world.faults.set('/pro/account/device/info', fault)
    world.phone.foreground()
    // The server fails for the first 8 seconds after the return. Half a minute later the night
    // must be there, and no dialog about the failure may be left.
    await pass(8000)
    world.faults.clear()
    await pass(MS_PER_MINUTE / 2)
    expect(document.body.textContent).toContain('Sleep Period22:31')
    expect(document.querySelector('[role=dialog]')).toBeNull()
  },
)

test('a question about many nights works when it is answered hours later', async () => {
  const world = openWorld('2024-03-08T08:00:00')
  const pillow = await sleepOn(world, 'W318T')
  pillow.move('asleep')
  await passHours(1)
  pillow.depart()
  await passHours(0.5)
  const { nights } = pillow.state
  for (let ago = 1; ago < 16; ago++) {
    // A deep copy is needed, because the start is changed inside it. With a plain reference each
    // round would move the first night as well.
    const earlier = structuredClone(nights[0])
    // The start counts in seconds, so 3600 is an hour. The 15 rounds give nights that began 1 to
    // 15 hours earlier, and with the real one there are 16.
    earlier.night.summary.startTime -= ago * 3600
    nights.push(earlier)
  }
  await go('/index')
  await pass(MS_PER_MINUTE)
  expect(document.querySelector('[role=dialog]')?.textContent).toContain('LATER')
  world.phone.background()
  // The question is still open during these two hours, and its button must work on the pillow as
  // it is afterwards.
  await passHours(2)
  world.phone.foreground()
  await pass(MS_PER_MINUTE)
  tap('Sync')
  await pass(2 * MS_PER_MINUTE)
  // Sixteen ones: each night has arrived, and none of them twice.
  expect(arrivalsOf(world, deviceOf('W318T'))).toEqual(Array(16).fill(1))
})

function withLateNetwork({ phone }: World) {
  phone.change({ network: 0 })
  // The network returns 4 seconds later, within the 10 seconds that the test lets pass after the
  // return to the front.
  setTimeout(() => phone.change({ network: 2 }), 4000)
}
const withoutDeviceList = ({ faults }: World) => faults.set('/pro/account/device/info', { refuse: 500 })

test('when the user comes back, a monitor that somebody else has taken over is gone, and nothing else starts again', async () => {
  const world = openWorld('2024-03-08T22:30:00')
  const mattress = await sleepOn(world, 'R600')
  await go('/index')
  await pass(MS_PER_MINUTE)
  world.phone.background()
  // Kept to prove that an ordinary return leaves the page standing and doesn't build it anew.
  const page = document.querySelector('.live-monitor') as Element
  expect(await look(world)).toContain('Smart Mattress')
  expect(page.isConnected).toBe(true)

  takeOver(world, mattress)
  expect(await look(world)).toContain("You haven't added any devices yet")
})

test('the question about a night goes with its monitor', async () => {
  const world = openWorld('2024-03-08T22:30:00')
  const mattress = await sleepOn(world, 'R600')
  await go('/index')
  mattress.move('asleep')
  await passHours(7)
  world.phone.background()
  expect(await look(world)).toContain('View Report Now')
  takeOver(world, mattress)
  // The question was still open when the phone went to the background. It concerns a mattress that
  // the user no longer has, so it must not outlive the device.
  expect(await look(world)).not.toContain('View Report Now')
})

test('the loading layer goes with the tab that has waited for an answer', async () => {
  const world = openWorld('2024-03-08T22:30:00')
  const mattress = await sleepOn(world, 'R600', '1.00')
  await go('/index')
  await pass(5000)
  // The answer never comes, so the layer can't be closed by the request that has opened it. It has
  // to go when its tab is removed.
  world.faults.set('r600TcpApi.getDeviceCollectStatus', { silent: true })
  tap('Updating Now')
  await pass(1000)
  const layer = document.querySelector('.loading.fixed')
  expect(layer?.isConnected).toBe(true)

  takeOver(world, mattress)
  await look(world)
  expect(layer?.isConnected).toBe(false)
})

test('a pillow keeps the version that it has reported, also when the server hasn’t heard of it', async () => {
  const world = openWorld('2024-03-08T22:30:00')
  // The server refuses to take note of the version, so the list that the return loads can't
  // contain 1.05. It must not replace what the pillow itself has reported.
  world.faults.set('/pro/account/device/version', { refuse: 1 })
  const { state } = await sleepOn(world, 'W318T', '0.50')
  const version = () => useRoot().getDevice(state.deviceType)?.deviceVersion
  await go('/index')
  await pass(MS_PER_MINUTE)
  expect(version()).toBe('1.05')
  await look(world)
  expect(version()).toBe('1.05')
})

test('when another phone has set up the bed for two meanwhile, the user can choose the side', async () => {
  const world = openWorld('2024-03-08T08:00:00')
  await sleepOn(world, 'R600')
  await go('/index')
  world.phone.background()
  expect(document.querySelector('.bed-side-choice')).toBeNull()
  // Changed on the server while the phone is in the background, so the choice can appear only
  // through the load at the return.
  for (const bed of world.server.devices.of(NOAH)) bed.deviceSingleORDouble = 'double'
  await look(world)
  expect(document.querySelector('.bed-side-choice')).not.toBeNull()
})

// The function is the trouble that begins just before the phone comes back, and an empty one means
// that all goes well. The page is where the app was left in the background.
test.each<[Kind, string, (world: World) => void]>([
  ['W318T', '/index', () => {}],
  ['W318T', '/FriendList', () => {}],
  ['W318T', '/index', withLateNetwork],
  ['W318T', '/FriendList', withLateNetwork],
  ['W318T', '/index', withoutDeviceList],
  ['W540A', '/index', withoutDeviceList],
  ['KM350', '/FriendList', withLateNetwork],
  ['W672M', '/FriendList', () => {}],
])(
  'the new owner of a %s loses no night to the phone of the former one, which was left on %s (%o)',
  async (kind, page, trouble) => {
    const world = openWorld('2024-03-08T20:00:00')
    const pillow = await sleepOn(world, kind)
    await go('/index')
    await pass(MS_PER_MINUTE)
    await go(page)
    world.phone.background()
    // The takeover happens in the background, so the phone returns with a list that still names
    // the pillow as its own.
    takeOver(world, pillow)
    await passHours(2)
    pillow.move('asleep')
    await passHours(6)

    trouble(world)
    world.phone.foreground()
    await pass(10_000)
    await go('/index')
    await pass(MS_PER_MINUTE)
    // Where the button exists, even a tap on it must not touch the pillow, since the phone can't
    // yet be sure that it is still the owner.
    document.querySelector<HTMLElement>('.sync')?.click()
    await pass(2 * MS_PER_MINUTE)
    expect(world.server.nights.arrivals).toEqual([])
    // No finished night and a running start time: the former owner's phone hasn't ended the
    // recording that the new owner is lying on.
    expect([pillow.state.nights.length, pillow.state.sides[0].collectingSince > 0]).toEqual([0, true])
    world.faults.clear()
    await pass(10 * MS_PER_MINUTE)
    expect(document.body.textContent).toContain("You haven't added any devices yet")
  },
)

test('after the partners have swapped sides on another phone, the user never sees the heart rate that the other one hides', async () => {
  const world = openWorld('2024-03-08T22:30:00')
  const mattress = await sleepOn(world, 'R600')
  const [bed] = world.server.devices.of(NOAH)
  bed.deviceSingleORDouble = 'double'
  world.server.devices.bind(CHLOE, { ...bed, leftRight: 1 })
  // 1 hides Chloe's data from Noah, so her heart rate must not appear on his phone at any time.
  world.server.devices.own(CHLOE, bed.deviceId).dataShareFlag = 1
  await soon(commonCallWhenLogin())
  for (const side of [0, 1]) mattress.move('asleep', side)
  await go('/index')
  await pass(MS_PER_MINUTE)
  expect(heartRate()).toBeDefined()

  world.phone.background()
  swapSides(world, bed.deviceId)
  await pass(MS_PER_MINUTE)
  world.faults.set('/pro/account/device/info', { refuse: 500 })
  world.phone.foreground()
  // The first check comes before any time has passed, and then one follows every 100 ms for 5
  // seconds. A heart rate left over from before the swap would fail at once.
  for (let tenth = 0; tenth < 50; tenth++) {
    expect(heartRate()).toBeUndefined()
    await pass(100)
  }
  world.faults.clear()
  await pass(MS_PER_MINUTE)
  expect(heartRate()).toBeDefined()
  // After the list has come, the page follows the user to their new side, and the heart rate is
  // their own again.
  expect(document.querySelector('.bed-side-choice [aria-pressed=true]')?.textContent).toContain('Right')
})
