/*
 * Checks which nights recorded by a monitor reach the server, and how often, when transfers fail,
 * stop halfway or the monitor changes hands. A test lets simulated days go by, moves the nights
 * with `visit`, and reads from `arrivalsOf` how many times the server got each one, oldest first:
 * [1, 0, 2] means once, not at all, twice. `world` is shared and opened anew before each test at
 * 21:00 on 8 March 2024, so each day that passes adds about one night.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import type { Fault } from '../../../../sim/faults'
import type { Kind } from '../../../../sim/models'
import type { World } from '../../../../sim/world'
import { arrivalsOf, bring, connect, deviceOf, give, openApp, twinOf } from '../../../../tests/nearby'
import { openWorld, pass, signIn, soon } from '../../../../tests/world'
import { beginMoment } from '../../../platform/time/moment'
import { MS_PER_DAY, MS_PER_HOUR } from '../../../platform/time/units'

/**
 * The two differ in how sent nights are remembered: the pillow gets a mark for them, while the
 * steps of the clip-on monitor include no such call but ask the server for its reports.
 */
const PILLOW = deviceOf('W318T')
const CLIP = deviceOf('TULME2T')

let world: World

beforeEach(async () => {
  world = openWorld('2024-03-08T21:00:00')
  give(world, [PILLOW, CLIP])
  await openApp(world)
})

const visit = async (monitor: typeof PILLOW) => bring(await connect(monitor))

/** The server has received every night exactly once. */
const expectOnce = (monitor: typeof PILLOW, atLeast = 1) => {
  const arrivals = arrivalsOf(world, monitor)
  expect(arrivals.length).toBeGreaterThanOrEqual(atLeast)
  // Comparing with ones catches both a lost night (0) and a repeated one (2). An empty list would
  // equal itself, which is why `atLeast` is checked first.
  expect(arrivals).toEqual(arrivals.map(() => 1))
}

test.each<Kind>(['W318T', 'W319T_MATTRESS', 'KM350', 'W540A', 'K650T2', 'TULME', 'TULME2T'])(
  'after three weeks the server gets every night of a %s once',
  async (kind) => {
    give(world, [deviceOf(kind)])
    await pass(21 * MS_PER_DAY)
    expect(await visit(deviceOf(kind))).toBe('brought')
    expectOnce(deviceOf(kind), 20)
    await visit(deviceOf(kind))
    expectOnce(deviceOf(kind), 20)
  },
)

/**
 * The code depends on who refuses: 1 for a request to the server, whose step starts with a slash,
 * and -1 for a call to the monitor. A late answer still comes, after 8 seconds.
 */
const refused = (code: number): [string, Fault][] => [
  ['refused', { refuse: code }],
  ['silent', { silent: true }],
  ['late', { late: 8000 }],
]
const pillowSteps = [
  ...['connectDevice', 'getDeviceInfo', 'login', 'setCollectStatus', 'downloadNewPillowHistoryData', 'sleepDataMark'],
].map((call) => `w318tBleApi.${call}`)
const clipSteps = [
  ...['connectDevice', 'getSystemInfo', 'checkTime', 'setUserID', 'changeMonitorState', 'downloadHistoryData'],
].map((call) => `g730tBleApi.${call}`)

/**
 * Each step meets each of the three faults: 7 steps of the pillow and 9 of the clip-on monitor
 * make 48 cases.
 */
const broken = [
  { monitor: PILLOW, name: 'pillow', steps: [...pillowSteps, '/pro/data/history/uploadAuto'] },
  {
    monitor: CLIP,
    name: 'clip-on monitor',
    steps: [
      ...clipSteps,
      ...['upload', 'getLastestDayWeekMonth', 'lastReport'].map((path) => `/pro/data/history/${path}`),
    ],
  },
].flatMap(({ steps, ...which }) =>
  steps.flatMap((step) =>
    refused(step.startsWith('/') ? 1 : -1).map(([how, fault]) => ({ ...which, step, how, fault })),
  ),
)

test.each(broken)('$name, $step $how: the next transfer completes the nights', async ({ monitor, step, fault }) => {
  await pass(9 * MS_PER_DAY)
  world.faults.set(step, fault)
  // The result isn't checked, as a transfer may survive some of the faults. What counts is that
  // the second visit leaves neither gaps nor repeats.
  await visit(monitor)
  world.faults.clear()
  await visit(monitor)
  expectOnce(monitor, 8)
})

test.each([
  ['only the nights of that upload are sent again from a pillow, which doesn’t know that the server has them', PILLOW],
  ['no night is sent again from a clip-on monitor', CLIP],
])('after a lost answer of the server %s', async (_, monitor) => {
  await pass(9 * MS_PER_DAY)
  const upload = monitor === PILLOW ? '/pro/data/history/uploadAuto' : '/pro/data/history/upload'
  world.faults.set(upload, { lost: true }, 1)
  expect(await visit(monitor)).toBe('serverAway')
  // Although the app got no answer, the server has these nights. The pillow has no mark for them,
  // so just these are sent a second time; the clip-on monitor has to skip them.
  const first = arrivalsOf(world, monitor).filter(Boolean).length
  await visit(monitor)
  const arrivals = arrivalsOf(world, monitor)
  expect(arrivals.filter((times) => times === 2)).toHaveLength(monitor === PILLOW ? first : 0)
  expect(arrivals).not.toContain(0)
})

test.each<Kind>(['W318T', 'KM350'])('a slow server gets the nights of a %s once', async (kind) => {
  const monitor = deviceOf(kind)
  give(world, [monitor])
  await pass(3 * MS_PER_DAY)
  // An answer after 50 seconds still has to count. If the app gave up earlier, it would send the
  // nights again.
  world.faults.set('/pro/data/history/uploadAuto', { late: 50_000 })
  expect(await visit(monitor)).toBe('brought')
  await visit(monitor)
  expectOnce(monitor, 2)
})

test('after a refused upload no further nights are sent', async () => {
  await pass(21 * MS_PER_DAY)
  const upload = '/pro/data/history/uploadAuto'
  // The first upload passes and the second is refused. Seven nights are marked, those of the first
  // upload, so with about 21 stored a third upload would be due; the count of 2 shows that it
  // isn't tried.
  world.faults.set(upload, { refuse: 1 }, 1, 1)
  expect(await visit(PILLOW)).toBe('serverAway')
  expect(world.faults.messages.get(upload)?.times).toBe(2)
  expect(twinOf(world, PILLOW).state.marked).toHaveLength(7)
  await visit(PILLOW)
  expectOnce(PILLOW, 20)
})

test.each(
  [PILLOW, CLIP].flatMap((monitor) => [1, 2, 5, 7, 8].map((nights) => [monitor.deviceName, nights, monitor] as const)),
)('if %s gets out of reach after %i nights, none is lost or sent twice', async (_, nights, monitor) => {
  await pass(9 * MS_PER_DAY)
  const connected = await connect(monitor)
  // The timer must be set before the transfer starts, and runs while that is awaited. With 5
  // nights the monitor vanishes after 1500 ms.
  setTimeout(() => twinOf(world, monitor).carry(false), 300 * nights)
  expect(await bring(connected)).toBe('monitorAway')
  twinOf(world, monitor).carry(true)
  expect(await visit(monitor)).toBe('brought')
  expectOnce(monitor, 8)
})

test.each([
  [1, 'w318tBleApi', PILLOW],
  [2, 'w318tBleApi', PILLOW],
  [1, 'g730tBleApi', CLIP],
] as const)('the app may be closed as soon as upload %i from %s is accepted', async (uploads, _, monitor) => {
  await pass(9 * MS_PER_DAY)
  const { Attempt } = await import('../../attempt')
  const connected = await connect(monitor)
  // Not awaited: the loop below moves the clock by 10 ms at a time until the wanted upload has
  // been requested. After another 200 ms for its answer the app is started anew, in the middle of
  // the transfer.
  connected.bringNights(new Attempt(), 0)
  const path = monitor === PILLOW ? '/pro/data/history/uploadAuto' : '/pro/data/history/upload'
  while ((world.faults.messages.get(path)?.times ?? 0) < uploads) await pass(10)
  await pass(200)
  await openApp(world)
  await visit(monitor)
  expectOnce(monitor, 8)
})

test.each([PILLOW, CLIP])(
  'nights of $deviceName from before a change of the clocks keep their times',
  async (monitor) => {
    // Replaces the world of `beforeEach`. Where clocks go forward on 31 March 2024, as in the EU,
    // that happens within the three days, so the transfer on 1 April runs with another offset than
    // the first nights had.
    world = openWorld('2024-03-29T21:00:00')
    give(world, [monitor])
    const { user } = await openApp(world)
    await pass(3 * MS_PER_DAY)
    expect(await visit(monitor)).toBe('brought')
    const { clockOfNight } = await import('../../history/night')
    const nights = world.server.nights
      .of(Number(user.userId))
      .filter(({ night }) => night.summary.deviceId === monitor.deviceId)
    const clocks = nights.map(({ night: { summary }, analysis }) =>
      clockOfNight({ summary, analysis } as never)(summary.startTime),
    )
    // `Date` applies the offset valid on the date of each night. Using the current offset instead
    // would move the earlier nights by an hour.
    expect(clocks).toEqual(nights.map(({ startTime }) => new Date(1000 * startTime).toTimeString().slice(0, 5)))
    expect(clocks.length).toBeGreaterThan(1)
  },
)

test('a second request during a transfer waits for it', async () => {
  await pass(9 * MS_PER_DAY)
  const { Attempt } = await import('../../attempt')
  const connected = await connect(PILLOW)
  const first = connected.bringNights(new Attempt(), 0)
  await pass(1000)
  expect(await bring(connected)).toBe('brought')
  expect(await first).toBe('brought')
  expectOnce(PILLOW, 8)
})

test('a sync during the transfer of older nights also brings the last one', async () => {
  await pass(3 * MS_PER_DAY)
  twinOf(world, PILLOW).move('asleep')
  await pass(4 * MS_PER_HOUR)
  const { Attempt } = await import('../../attempt')
  const connected = await connect(PILLOW)
  // This request leaves the night in progress alone. The later one has to end it, so it can't just
  // share the result of the first: three finished nights and the ended one make 4.
  const older = connected.bringNights(new Attempt(), 0, { endsNight: false })
  await pass(500)
  expect(await bring(connected)).toBe('brought')
  expect([await older, await twinOf(world, PILLOW).stored().length]).toEqual(['brought', 4])
  expectOnce(PILLOW, 4)
})

test('nights that could not be marked in the pillow aren’t sent again, and are marked later', async () => {
  await pass(9 * MS_PER_DAY)
  world.faults.set('w318tBleApi.sleepDataMark', { refuse: -1 })
  await visit(PILLOW)
  expect(twinOf(world, PILLOW).state.marked).toEqual([])
  const { waitingNights: waiting = async () => undefined } = await connect(PILLOW)
  expect(await soon(waiting())).toEqual([])
  world.faults.clear()
  // Asking again also catches up on the marks: the pillow then has one for each night the server
  // got, and the keys for unmarked ones are gone from `localStorage`.
  expect(await soon(waiting())).toEqual([])
  expect(twinOf(world, PILLOW).state.marked).toHaveLength(arrivalsOf(world, PILLOW).length)
  expect(Object.keys(localStorage).filter((key) => key.startsWith('unmarked'))).toEqual([])
})

describe.each([PILLOW, CLIP])('a night of $deviceName belongs to who had it then', (monitor) => {
  const NOAH = 1005
  const bound = { ...monitor, deviceVersion: '1.0' }

  /** The user of this phone adds the monitor. */
  async function add() {
    const { loadFamilies } = await import('../../capabilities/controlsOf')
    const { bindDevice } = await import('../../onboarding/bind')
    await loadFamilies([monitor])
    await soon(bindDevice(bound, beginMoment()))
  }

  test('not to its next user', async () => {
    await pass(3 * MS_PER_DAY)
    await openApp(world, NOAH)
    await add()
    await visit(monitor)
    expect(arrivalsOf(world, monitor)).toEqual([0, 0, 0])
    await pass(2 * MS_PER_DAY)
    await visit(monitor)
    expect(arrivalsOf(world, monitor)).toEqual([0, 0, 0, 1, 1])
  })

  test('also if the phone’s clock was hours ahead when they added it', async () => {
    await openApp(world, NOAH)
    const { refreshBoundDeviceList } = await import('../../bound/deviceList')
    vi.setSystemTime(Date.now() + 5 * MS_PER_HOUR)
    await add()
    vi.setSystemTime(Date.now() - 5 * MS_PER_HOUR)
    // The phone took 02:00 as the time of adding, five hours too late, and the server's date
    // corrects it. Going by the phone's time, the first night could seem to belong to somebody
    // else.
    world.server.devices.own(NOAH, monitor.deviceId).device.createTime = '2024-03-08 21:00:00'
    await soon(refreshBoundDeviceList())
    await pass(2 * MS_PER_DAY)
    await visit(monitor)
    expect(arrivalsOf(world, monitor)).toEqual([1, 1])
  })

  test('also after they have removed it and added it again', async () => {
    await add()
    await pass(2 * MS_PER_DAY)
    const { unbindDevice } = await import('../../bound/unbindDevice')
    await soon(unbindDevice(bound))
    // Both nights are older than this second adding. They still count, because the earlier time of
    // ownership has to be kept beside the new one.
    await add()
    await visit(monitor)
    expect(arrivalsOf(world, monitor)).toEqual([1, 1])
  })

  test('also after they have removed it and lent it to another user', async () => {
    await add()
    await pass(MS_PER_DAY)
    const { unbindDevice } = await import('../../bound/unbindDevice')
    await soon(unbindDevice(bound))
    await pass(2 * MS_PER_DAY)
    // Ownership has a gap of two days now, so a single start date can't describe it: the first and
    // fourth night go out, the two between don't.
    await add()
    await pass(MS_PER_DAY)
    await visit(monitor)
    expect(arrivalsOf(world, monitor)).toEqual([1, 0, 0, 1])
  })

  test('also after another user has had it', async () => {
    const { refreshBoundDeviceList } = await import('../../bound/deviceList')
    await add()
    await pass(MS_PER_DAY)
    // The last time that this phone sees the monitor in the list before the loan. Its ownership
    // has to end here and not when the loss is noticed two days later, or the nights in between
    // would be sent.
    await soon(refreshBoundDeviceList())
    world.server.devices.bind(NOAH, bound)
    // The phone learns of it only when the monitor is to come back.
    await pass(2 * MS_PER_DAY)
    await soon(refreshBoundDeviceList())
    await add()
    await pass(MS_PER_DAY)
    await visit(monitor)
    expect(arrivalsOf(world, monitor)).toEqual([1, 0, 0, 1])
  })

  test.each(['this phone', 'another phone'])(
    'also after it was lent while the user was logged out, and is added again on %s',
    async (phone) => {
      const { refreshBoundDeviceList } = await import('../../bound/deviceList')
      await add()
      await soon(refreshBoundDeviceList())
      await pass(MS_PER_DAY)
      await visit(monitor)
      const { endLogin } = await import('../../../people/forgetUser')
      endLogin('')
      world.server.devices.bind(NOAH, bound)
      await pass(2 * MS_PER_DAY)
      // Bound directly at the server, so this phone finds just a new date in the list: 8 March
      // plus one and two days is the 11th.
      if (phone === 'another phone') world.server.devices.bind(1001, { ...bound, createTime: '2024-03-11 21:00:00' })
      await openApp(world)
      await soon((await import('../../bound/deviceList')).refreshBoundDeviceList())
      if (phone === 'this phone') await add()
      await pass(MS_PER_DAY)
      await visit(monitor)
      expect(arrivalsOf(world, monitor)).toEqual([1, 0, 0, 1])
    },
  )
})

describe('with a second phone of the user', () => {
  const phones: Record<string, string>[] = [{}, {}]
  let current = 0

  /** Opens the app on one of them. Each has a memory of its own. Returns the app's store. */
  async function take(phone: number) {
    // The memory in use is saved before the other is read, so `take` also works for the phone that
    // is already in hand.
    phones[current] = { ...localStorage }
    localStorage.clear()
    for (const [key, value] of Object.entries(phones[phone])) localStorage.setItem(key, value)
    current = phone
    const root = await openApp(world)
    const { refreshBoundDeviceList } = await import('../../bound/deviceList')
    await soon(refreshBoundDeviceList())
    return root
  }

  beforeEach(() => {
    phones.fill({})
    current = 0
  })

  test.each<Kind>(['W318T', 'W540A', 'K650T2', 'TULME', 'TULME2T'])(
    'each night of a %s is uploaded once',
    async (kind) => {
      const monitor = deviceOf(kind)
      give(world, [monitor])
      await pass(2 * MS_PER_DAY)
      await visit(monitor)
      for (const phone of [1, 0, 1]) {
        await take(phone)
        // The other phone has uploaded all nights so far, so this visit must add nothing. In all,
        // 2 + 3 × 2 = 8 days pass.
        await visit(monitor)
        await pass(2 * MS_PER_DAY)
        await visit(monitor)
      }
      expectOnce(monitor, 7)
    },
  )

  // The server may date it in a time zone far east of the phone.
  test.each(
    [PILLOW, CLIP].flatMap((monitor) =>
      ['2024-03-09 21:00:00', '2024-03-10 10:00:00'].map((createTime) => ({ createTime, monitor })),
    ),
  )(
    'the last night of the former owner of $monitor.deviceName, added at $createTime, doesn’t become theirs',
    async ({ createTime, monitor }) => {
      const own = { ...monitor, deviceVersion: '1.0' }
      world.server.devices.bind(1005, own)
      await pass(MS_PER_DAY)
      // It is 21:00 on 9 March now, so the later of the two dates lies 13 hours ahead. The night
      // that begins in the meantime must still go to the new owner.
      world.server.devices.bind(1001, { ...own, createTime })
      const { getDevice } = await take(1)
      const listed = getDevice(monitor.deviceType) ?? monitor
      await visit(listed)
      expect(arrivalsOf(world, monitor)).toEqual([0])
      await pass(MS_PER_DAY)
      await visit(listed)
      expect(arrivalsOf(world, monitor)).toEqual([0, 1])
    },
  )

  test.each([PILLOW, CLIP])('nights of a borrower of $deviceName don’t become theirs', async (monitor) => {
    await pass(MS_PER_DAY)
    await visit(monitor)
    const own = { ...monitor, deviceVersion: '1.0' }
    world.server.devices.bind(1005, own)
    await pass(3 * MS_PER_DAY)
    // The other phone adds it again.
    world.server.devices.bind(1001, { ...own, createTime: '2024-03-12 21:00:00' })
    await pass(MS_PER_DAY)
    // This phone still remembers the monitor as its user's from the start and hasn't seen the
    // loan. Only the server's new date tells it that three nights belong to the borrower.
    await take(0)
    await visit(monitor)
    expect(arrivalsOf(world, monitor)).toEqual([1, 0, 0, 0, 1])
  })
})

test.each([PILLOW, CLIP])('a log-out ends the transfer from $deviceName', async (monitor) => {
  await pass(9 * MS_PER_DAY)
  const { Attempt } = await import('../../attempt')
  const connected = await connect(monitor)
  connected.bringNights(new Attempt(), 0)
  // Long enough for the transfer to run, but short of its first upload: the check below covers
  // requests from before the log-out, too.
  await pass(1200)
  ;(await import('../../../app/router')).createAppRouter()
  const { logOut } = await import('../../../account/login/logOut')
  logOut()
  await pass(60_000)
  expect([...world.faults.messages.keys()].filter((name) => name.includes('history/upload'))).toEqual([])
  await openApp(world)
  await visit(monitor)
  expectOnce(monitor, 8)
})

test.each([PILLOW, CLIP])(
  'an upload from $deviceName that ends after a log-out counts for the former user, not for the next one',
  async (monitor) => {
    await pass(3 * MS_PER_DAY)
    const { Attempt } = await import('../../attempt')
    const connected = await connect(monitor)
    const path = monitor === PILLOW ? '/pro/data/history/uploadAuto' : '/pro/data/history/upload'
    world.faults.set(path, { late: 5000 }, 1)
    connected.bringNights(new Attempt(), 0)
    // The log-out has to fall between the request and its answer, which takes 5 seconds.
    while (!world.faults.messages.has(path)) await pass(10)
    const { createAppRouter } = await import('../../../app/router')
    createAppRouter()
    const { logOut } = await import('../../../account/login/logOut')
    logOut()
    await signIn(world, 1002)
    await pass(60_000)
    expect(Object.keys(localStorage).filter((key) => key.includes('1002_'))).toEqual([])
    await openApp(world)
    await visit(monitor)
    expectOnce(monitor, 2)
  },
)

test('no night of a clip-on monitor is missing if a mattress has uploaded newer ones', async () => {
  const { reportMark, getLastReportSummery } = await import('../../history/reportMark')
  await pass(3 * MS_PER_DAY)
  await visit(CLIP)
  for (let journey = 0; journey < 3; journey++) {
    await pass(2 * MS_PER_DAY)
    // The mattress has uploaded a newer night.
    const { server, clock } = world
    // A copy of the monitor's own night becomes one of the mattress that began an hour ago, newer
    // than those still waiting in the clip-on monitor.
    const night = structuredClone(twinOf(world, CLIP).state.nights[0].night)
    Object.assign(night.summary, { startTime: clock.now() / 1000 - 3600, deviceId: '38000001', source: 38 })
    server.nights.arrive(1001, night)
    await soon(getLastReportSummery())
    // Makes sure that the mark has moved past them (3600 seconds ago, with some margin). A
    // transfer that started from this mark would skip the two waiting nights.
    expect(reportMark()).toBeGreaterThan(clock.now() / 1000 - 4000)
    expect(await visit(CLIP)).toBe('brought')
  }
  expectOnce(CLIP, 8)
})

test('a night with a date in the future doesn’t hide later ones', async () => {
  await pass(3 * MS_PER_DAY)
  const { nights } = twinOf(world, CLIP).state
  const early = structuredClone(nights[0])
  early.night.summary.startTime += 200 * 86_400
  nights.push(early)
  // The server has it as well, so its newest night of this monitor lies 200 days ahead. Asking
  // just for nights after that one would miss those of the next two days.
  world.server.nights.arrive(1001, { ...early.night, summary: { ...early.night.summary, source: CLIP.deviceType } })
  await visit(CLIP)
  await pass(2 * MS_PER_DAY)
  expect(await visit(CLIP)).toBe('brought')
  const latest = twinOf(world, CLIP).stored().at(-1)?.summary.startTime
  expect(world.server.nights.arrivals).toContain(`${CLIP.deviceId} ${latest}`)
})

test('short nights of a clip-on monitor are reported as too short, and not uploaded', async () => {
  twinOf(world, CLIP).move('asleep')
  // Two hours of sleep are too few for a report. The single 0 below shows that the night is stored
  // in the monitor but not sent.
  await pass(2 * 3_600_000)
  expect(await visit(CLIP)).toBe('tooShort')
  expect(arrivalsOf(world, CLIP)).toEqual([0])
})
