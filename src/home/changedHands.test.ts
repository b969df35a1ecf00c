/*
 * Checks what the home page shows, asks and fetches when a device or a side of a bed gets another
 * user while the app still holds its old list of devices. The changes are made on the simulated
 * server or by a second phone, so the app can learn of them only by loading the list again. The
 * tests therefore count the requests for that list, delay or refuse them, and look at the heart
 * rate, the chosen side and the nights that reach the server. Until the list is confirmed, nothing
 * of another person may be shown, ended or uploaded.
 */
import { expect, test } from 'vitest'
import type { Monitor } from '../../sim/devices/monitors/monitor'
import type { Fault } from '../../sim/faults'
import type { Kind } from '../../sim/models'
import { anotherPhone, type World } from '../../sim/world'
import { deviceOf } from '../../tests/nearby'
import { CHLOE, heartRate, NOAH, openAfter, sleepOn, swapSides, takeOver, tap } from '../../tests/sleeper'
import { openWorld, pass, passHours, soon } from '../../tests/world'
import { commonCallWhenLogin } from '../devices/bound/loadDevices'
import { MS_PER_MINUTE, MS_PER_SECOND } from '../platform/time/units'
import { go } from '../ui/navigation'
import '../account/friends/FriendList.vue'
import '../app/TabShell.vue'
import './HomePage.vue'

const LIST = '/pro/account/device/info'
/**
 * A path that was never requested has no entry and counts as 0. Tests compare two readings, so
 * that earlier loads don't matter.
 */
const lists = (world: World) => world.faults.messages.get(LIST)?.times ?? 0

/** Another user finds the pillow with their phone, and adds it. */
async function addOnAnotherPhone(world: World, pillow: Monitor) {
  const { pillowBleApi: adapter } = anotherPhone(world).kit.page
  // The adapter reports through a callback, which becomes a promise here, so the scan begins only
  // after Bluetooth has started.
  await soon(new Promise((started) => adapter.initBle(undefined, true, started)))
  const found: string[] = []
  adapter.scanBleDevices(1000, true, ({ name }) => void found.push(name))
  await pass(2000)
  // Names arrive while the clock moves. The takeover follows only if the second phone could really
  // find the pillow.
  expect(found).toContain(pillow.state.deviceName)
  takeOver(world, pillow)
}

test.each<Kind>(['W318T', 'W540A'])(
  'a phone that has lost its %s for a moment gets nothing of the user who has added it meanwhile',
  async (kind) => {
    const world = openWorld('2024-03-08T22:30:00')
    const pillow = await sleepOn(world, kind)
    await go('/index')
    await pass(10 * MS_PER_SECOND)
    pillow.carry(false)
    await pass(1000)
    pillow.carry(true)
    await addOnAnotherPhone(world, pillow)
    pillow.move('asleep')
    const before = lists(world)
    tap('Reconnect now')
    for (let second = 0; second < 30; second++) {
      await pass(1000)
      // Checked after each second and not just at the end, so a heart rate that shows up briefly
      // fails the test too.
      expect(heartRate()).toBeUndefined()
    }
    expect(lists(world) - before).toBe(1)
    expect(document.body.textContent).toContain("You haven't added any devices yet")
  },
)

/** Chloe gets the other side of Noah's bed. */
async function shareBed(world: World, shares: boolean) {
  const [bed] = world.server.devices.of(NOAH)
  // This has to come before the spread below, so that Chloe's record also says that the bed is a
  // double one.
  bed.deviceSingleORDouble = 'double'
  world.server.devices.bind(CHLOE, { ...bed, leftRight: 1 })
  // The flag runs against the parameter: 0 shares the data and 1 hides them.
  world.server.devices.own(CHLOE, bed.deviceId).dataShareFlag = shares ? 0 : 1
  // The records were changed on the server alone, so the app has to load them before the test goes
  // on.
  await soon(commonCallWhenLogin())
  return bed.deviceId
}

const chosenSide = () => document.querySelector('.bed-side-choice [aria-pressed=true]')?.textContent

test('a page that stays open learns soon that the sides of the bed were swapped, and doesn’t flicker until then', async () => {
  const world = openWorld('2024-03-08T22:30:00')
  const mattress = await sleepOn(world, 'R600')
  const bed = await shareBed(world, false)
  // Both sides get a sleeper, so there is a heart rate to show whichever side the page takes.
  for (const side of [0, 1]) mattress.move('asleep', side)
  await go('/index')
  await pass(MS_PER_MINUTE)
  // The element itself is kept. If the page were built anew, isConnected would turn false, even
  // with an equal element in its place.
  const page = document.querySelector('.live-monitor') as Element
  const before = lists(world)
  for (let second = 0; second < 1800; second++) {
    await pass(1000)
    expect([page.isConnected, heartRate()]).toEqual([true, expect.any(String)])
  }
  // 1800 steps of a second are 30 minutes, and 3 loads in that time make one in about ten minutes.
  // That is why the swap below gets ten minutes to show.
  expect(lists(world) - before).toBe(3)

  swapSides(world, bed)
  await pass(10 * MS_PER_MINUTE)
  expect(chosenSide()).toContain('Right')
  world.phone.background()
  const atEnd = lists(world)
  await passHours(2)
  // In the background the list isn't requested at all, however long that lasts.
  expect(lists(world)).toBe(atEnd)
})

test('when the main monitor is sold while the app stays open, the user’s next monitor takes its place', async () => {
  const world = openWorld('2024-03-08T22:30:00')
  const mattress = await sleepOn(world, 'R600')
  world.server.devices.bind(NOAH, { ...deviceOf('K650TVS2'), deviceVersion: '2.00' })
  await soon(commonCallWhenLogin())
  await go('/index')
  await pass(MS_PER_MINUTE)
  const monitor = () => document.querySelector('.live-monitor h2')?.textContent
  expect(monitor()).toContain('Smart Mattress')
  takeOver(world, mattress)
  // Nobody taps and the page stays in front, so the change has to come with one of its regular
  // loads.
  await pass(10 * MS_PER_MINUTE)
  expect(monitor()).toContain('K650TVS')
})

test('the heart rate of a partner is hidden at a return, until the server confirms that they still share it', async () => {
  const world = openWorld('2024-03-08T22:30:00')
  const mattress = await sleepOn(world, 'R600')
  await shareBed(world, true)
  mattress.move('asleep', 1)
  await go('/index')
  tap('Right')
  await pass(MS_PER_MINUTE)
  expect([chosenSide(), heartRate()]).toEqual(['Right', expect.any(String)])

  world.phone.background()
  await pass(MS_PER_MINUTE)
  // The answer about sharing takes 5 seconds. The first look after 4 seconds must find the heart
  // rate hidden, the second after 8 seconds must find it again, and the chosen side stays the same
  // throughout.
  world.faults.set('/pro/device/data/share/get', { late: 5000 })
  world.phone.foreground()
  await pass(4000)
  expect([chosenSide(), heartRate()]).toEqual(['Right', undefined])
  await pass(4000)
  expect([chosenSide(), heartRate()]).toEqual(['Right', expect.any(String)])
})

test('who sleeps alone sees their heart rate also while the server can’t list the devices', async () => {
  const world = openWorld('2024-03-08T22:30:00')
  const mattress = await sleepOn(world, 'R600')
  mattress.move('asleep')
  await go('/index')
  world.phone.background()
  // The bed wasn't shared in this test, so a missing list leaves no doubt about whose heart rate
  // it is. With a partner in the bed, the same trouble hides it in a later test.
  world.faults.set(LIST, { refuse: 500 })
  await pass(MS_PER_MINUTE)
  world.phone.foreground()
  await pass(MS_PER_MINUTE / 2)
  expect(heartRate()).toBeDefined()
})

/**
 * Two of the monitors show a finished report in the morning, while the text for the R600 belongs
 * to the question whether the night is over.
 */
const nights: [Kind, string][] = [
  ['W318T', 'Sleep Period22:3'],
  ['K650TVS2', 'Sleep Period22:3'],
  ['R600', 'more than three hours'],
]
/**
 * The number is how many minutes the fault stays after the page has opened. The text must be there
 * at most two minutes after that.
 */
const troubles: [string, Fault, minutes: number][] = [
  ['answers late', { late: 20_000 }, 3],
  ['refuses for a minute', { refuse: 500 }, 1],
  ['is away for the first ten minutes', { silent: true }, 10],
]
// Each night meets each trouble, which makes 3 × 3 = 9 cases. The title takes the first three
// values in their order.
test.each(nights.flatMap((night) => troubles.map((trouble) => [...night, ...trouble] as const)))(
  'in the morning a user of the %s reads “%s” without a tap, also when the server %s',
  async (kind, expected, _, fault, minutes) => {
    const world = openWorld('2024-03-08T22:30:00')
    await openAfter(8, world, kind, fault)
    await pass(minutes * MS_PER_MINUTE)
    world.faults.clear()
    await pass(2 * MS_PER_MINUTE)
    expect(document.body.textContent).toContain(expected)
  },
)

test.each(['getCollectStatus', 'sleepDataSummaryAll'])(
  'in the morning a user of the W318T gets the night, also when its first answer to %s is lost',
  async (operation) => {
    const world = openWorld('2024-03-08T22:30:00')
    // Only one answer is lost, so the phone has to ask a second time instead of waiting for the
    // first one.
    world.faults.set(`w318tBleApi.${operation}`, { lost: true }, 1)
    await openAfter(8, world, 'W318T')
    await pass(MS_PER_MINUTE)
    expect(document.body.textContent).toContain('Sleep Period22:3')
  },
)

test('who looks at another app while the server is away gets the night all the same', async () => {
  const world = openWorld('2024-03-08T22:30:00')
  await openAfter(8, world, 'K650TVS2', { refuse: 500 })
  await pass(MS_PER_MINUTE)
  world.phone.background()
  await pass(MS_PER_MINUTE)
  world.phone.foreground()
  await pass(10 * MS_PER_SECOND)
  world.faults.clear()
  await pass(MS_PER_MINUTE)
  expect(document.body.textContent).toContain('Sleep Period22:3')
})

test.each<[string, isInReach: boolean, name: string, Fault]>([
  ['the server refuses the list for some seconds', true, LIST, { refuse: 500 }],
  ['the pillow answers later than the server', false, 'w318tBleApi.getCollectStatus', { late: 1000 }],
])('who comes from another screen in the morning gets the night, also when %s', async (_, isInReach, name, fault) => {
  const world = openWorld('2024-03-08T22:30:00')
  const pillow = await sleepOn(world, 'W318T')
  pillow.move('asleep')
  // In the second case the pillow is away all night and returns just before the page opens, so
  // that the server's answer comes first. In the first case the later carry(true) changes nothing.
  pillow.carry(isInReach)
  await go('/index')
  await pass(MS_PER_MINUTE)
  await go('/FriendList')
  await passHours(8.1)
  pillow.carry(true)
  world.faults.set(name, fault)
  await go('/index')
  await pass(5 * MS_PER_SECOND)
  world.faults.clear()
  await pass(MS_PER_MINUTE)
  expect(document.body.textContent).toContain('Sleep Period22:3')
})

// A fault without a number of times holds until faults.clear().
test.each<[string, Fault, times?: number]>([
  ['loses the list twice', { silent: true }, 2],
  ['refuses the list', { refuse: 500 }],
  ['needs 20 s for the list', { late: 20_000 }],
])(
  'a phone that was open all night without network leaves the nights to the new owner when the server %s',
  async (_, fault, times) => {
    const world = openWorld('2024-03-08T20:00:00')
    const pillow = await sleepOn(world, 'W318T')
    await go('/index')
    await pass(MS_PER_MINUTE)
    world.phone.change({ network: 0 })
    // The pillow changes hands while this phone is offline, so the phone still takes itself for
    // the owner when the network returns.
    takeOver(world, pillow)
    await passHours(2)
    pillow.move('asleep')
    await passHours(7)
    pillow.move('away')
    await passHours(1)
    world.faults.set(LIST, fault, times)
    world.phone.change({ network: 2 })
    await pass(2 * MS_PER_MINUTE)
    // The night must still lie in the pillow, because the new owner's phone has to be able to
    // fetch it.
    expect(pillow.state.nights).toHaveLength(1)
    // The button may be gone by now, hence the optional click. If it is there, even a tap must not
    // upload the night.
    document.querySelector<HTMLElement>('.sync')?.click()
    await pass(2 * MS_PER_MINUTE)
    expect(world.server.nights.arrivals).toEqual([])
    world.faults.clear()
    await pass(10 * MS_PER_MINUTE)
    expect(document.body.textContent).toContain("You haven't added any devices yet")
  },
)

test('while the list is refused, a phone neither shows nor ends the night of the partner who has the side now', async () => {
  const world = openWorld('2024-03-08T22:30:00')
  const mattress = await sleepOn(world, 'R600')
  const bed = await shareBed(world, false)
  for (const side of [0, 1]) mattress.move('asleep', side)
  await go('/index')
  await pass(MS_PER_MINUTE)
  expect(heartRate()).toBeDefined()
  swapSides(world, bed)
  world.faults.set(LIST, { refuse: 500 })
  await pass(31 * MS_PER_MINUTE)
  // The last list is from before the swap and names the wrong side. After 31 minutes without a new
  // one, the page must no longer show a heart rate from it.
  expect(heartRate()).toBeUndefined()
  tap('Sync')
  await pass(2 * MS_PER_MINUTE)
  // stopCollect would end the recording of the partner who now lies on that side, so the tap on
  // “Sync” must not lead to it.
  expect(mattress.sent.map(({ operation }) => operation)).not.toContain('stopCollect')
  world.faults.clear()
  await pass(10 * MS_PER_MINUTE)
  expect([chosenSide(), heartRate()]).toEqual(['Right (Me)', expect.any(String)])
})
