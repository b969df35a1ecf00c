/*
 * Mounts the real home page against a simulated server, phone and monitor, and checks what the
 * user reads on it and what it leaves behind. Before each test a new world is opened at 22:10 and
 * Nina's app is started in it; sleepOn() then gives her a main monitor and returns its simulated
 * twin. The tests move the twin, let simulated time pass, set faults by the name of a request, and
 * open and leave the page. A fault has to be set before the step that sends its request.
 */
import { mount } from '@vue/test-utils'
import { getActivePinia, type Pinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Router } from 'vue-router'
import type { Fault } from '../../sim/faults'
import type { Kind } from '../../sim/models'
import type { World } from '../../sim/world'
import { arrivalsOf, deviceOf, openApp, twinOf } from '../../tests/nearby'
import { openWorld, pass, passHours, soon } from '../../tests/world'
import { MS_PER_HOUR, MS_PER_MINUTE } from '../platform/time/units'

let world: World
let router: Router
let nina: number
let root: Awaited<ReturnType<typeof openApp>>
let HomePage: typeof import('./HomePage.vue').default

/**
 * The router and the active Pinia are read at each call and not once, because beforeEach makes a
 * new router for every test.
 */
const openHome = () => mount(HomePage, { global: { plugins: [getActivePinia() as Pinia, router] } })
/**
 * The page is mounted by itself, so changing the route wouldn't remove it. The target alternates
 * because the router ignores a move to the route it is already on: from /start it goes to /login,
 * from elsewhere to /start.
 */
async function leave(page: ReturnType<typeof openHome>) {
  page.unmount()
  await router.replace(router.currentRoute.value.path === '/start' ? '/login' : '/start')
}

beforeEach(async () => {
  world = openWorld('2024-03-08T22:10:00')
  localStorage.setItem('agree_license', '1')
  nina = world.server.accounts.named('nina@example.com')?.userId ?? 0
  root = await openApp(world, nina)
  await (await import('../i18n')).loadTexts('en-us')
  router = (await import('../app/router')).createAppRouter()
  HomePage = (await import('./HomePage.vue')).default
  await pass(1000)
})
// Dialogs and toasts are searched in the whole document, so one that a test left there would be
// read by the next.
afterEach(() => {
  document.body.innerHTML = ''
})

/** Makes this Nina's main monitor, and logs her in. */
async function sleepOn(kind: Kind) {
  const { devices, scenes } = world.server
  const device = deviceOf(kind)
  // A monitor that Nina already has keeps its binding. Only a new one is bound.
  if (!devices.of(nina).some(({ deviceId }) => deviceId === device.deviceId)) {
    devices.bind(nina, { ...device, deviceVersion: '1.05' })
  }
  // The role has to be on the server before the log-in call below loads the devices, or the app
  // would still know the former main monitor.
  scenes.setRole(nina, 'monitor', device)
  await soon((await import('../devices/bound/loadDevices')).commonCallWhenLogin())
  root.showNewVersionList = []
  return twinOf(world, device)
}

test.each<Kind>(['W318T', 'W540A', 'TULME2T'])(
  'ten visits with a %s leave no timers, listeners or connections',
  async (kind) => {
    const monitor = await sleepOn(kind)
    const held = () => ({
      ...world.kit.held(),
      timers: vi.getTimerCount(),
      asked: world.phone.open.size,
      live: monitor.live[0].running(),
    })
    async function visit(milliseconds: number) {
      const page = openHome()
      await pass(milliseconds)
      await leave(page)
    }
    monitor.move('asleep')
    // This visit isn't counted. What stays for good after a first opening, like the one link, is
    // then part of the snapshot that the ten later visits are compared with.
    await visit(5000)
    await pass(MS_PER_MINUTE)
    const before = held()
    expect(before).toMatchObject({ links: 1, searches: 0, live: false })
    // The visits last 0, 80, 160 and up to 720 milliseconds, so the page is left at different
    // stages of its loading.
    for (let count = 0; count < 10; count++) await visit(80 * count)
    await pass(MS_PER_MINUTE)
    expect(held()).toEqual(before)
    // The snapshot can't show a question that is repeated now and then, so the monitor must also
    // receive nothing more for ten minutes.
    const questions = monitor.sent.length
    await pass(10 * MS_PER_MINUTE)
    expect(monitor.sent).toHaveLength(questions)
  },
)

test.each<[string, Fault, string]>([
  ['w318tBleApi.sleepDataSummaryAll', { refuse: -1 }, 'Connection failed'],
  ['w318tBleApi.downloadNewPillowHistoryData', { answer: [] }, 'did not rest your head on it'],
  ['/pro/data/history/uploadAuto', { refuse: 1 }, 'Failed to synchronize the report.'],
  ['/pro/data/history/uploadAuto', { silent: true }, 'Failed to synchronize the report.'],
])('%s %o: the user reads it after a tap on “Sync”, but not after an automatic sync', async (name, fault, reason) => {
  const monitor = await sleepOn('W318T')
  monitor.move('asleep')
  await pass(MS_PER_HOUR)
  // Set before the page opens, so that the automatic sync meets the fault too. Only the tap may
  // bring the reason onto the screen.
  world.faults.set(name, fault)
  const page = openHome()
  await pass(5000)
  expect(document.body.textContent).not.toContain(reason)
  await page.get('.sync').trigger('click')
  // Long enough for the row in which the server stays silent, where only a time limit can end the
  // sync.
  await pass(2 * MS_PER_MINUTE)
  expect(document.body.textContent).toContain(reason)
  await leave(page)
})

test('when a clip-on monitor refuses to give its night, the page links to the reasons', async () => {
  const monitor = await sleepOn('TULME2T')
  monitor.move('asleep')
  // Four hours are more than the three that a clip-on monitor needs, so the problem comes from the
  // refusal and not from a short night.
  await pass(4 * MS_PER_HOUR)
  world.faults.set('g730tBleApi.changeMonitorState', { refuse: -1 })
  const page = openHome()
  await pass(5000)
  await page.get('.sync').trigger('click')
  await pass(MS_PER_MINUTE)
  expect(page.get('.problem .link').text()).toBe('Find out Why')
  await leave(page)
})

test.each<Kind>(['W318T', 'W540A', 'TULME2T'])(
  'when the night of a %s is there already, “Sync” finds nothing new',
  async (kind) => {
    const monitor = await sleepOn(kind)
    monitor.move('asleep')
    await pass(9 * MS_PER_HOUR)
    monitor.move('away')
    const page = openHome()
    await pass(20_000)
    // The first tap fetches the night of those that don't give it by themselves.
    await page.get('.sync').trigger('click')
    await pass(20_000)
    await page.get('.sync').trigger('click')
    const toast = () => document.querySelector('.qv-toast')?.textContent
    // Stops at the first toast. If none comes within 20 seconds, toast() stays undefined and the
    // expectation below fails.
    for (let second = 0; second < 20 && !toast(); second++) await pass(1000)
    expect(toast()).toBe('No new report yet')
    await leave(page)
  },
)

test('a nap after a synced night is too short for a clip-on monitor', async () => {
  const monitor = await sleepOn('TULME2T')
  const page = openHome()
  const says = []
  // Both nights are synced on the same open page. Five hours give a report and no problem; two
  // hours are below the limit of three, and the earlier report must not hide that.
  for (const hours of [5, 2]) {
    monitor.move('asleep')
    await passHours(hours)
    monitor.move('away')
    await page.get('.sync').trigger('click')
    await pass(20_000)
    // Stores false when there is no problem, since get() throws if the element is missing.
    says.push(page.find('.problem').exists() && page.get('.problem').text())
  }
  expect(says).toEqual([false, expect.stringContaining('Sleep Less Than 3 Hours')])
  await leave(page)
})

test('after a night without the pillow “Sync” says so, although the night before has a report', async () => {
  const monitor = await sleepOn('W318T')
  monitor.move('asleep')
  // Leads from 22:10 to about 06:10. The 23 hours further down then end at about 05:10, still
  // before six.
  await pass(8 * MS_PER_HOUR)
  monitor.depart()
  const morning = openHome()
  await pass(20_000)
  await leave(morning)
  // Before six in the morning that night still counts as yesterday's.
  await passHours(23)
  const page = openHome()
  await pass(20_000)
  await page.get('.sync').trigger('click')
  await pass(20_000)
  expect(document.querySelector('[role=dialog]')?.textContent).toContain('did not rest your head on it')
  await leave(page)
})

test('after postponing twenty nights the user reads that they are still missing, and only then of a low battery', async () => {
  const monitor = await sleepOn('W318T')
  monitor.charge(15)
  const day = 86_400
  // One start time for each of the days 0 to 19 before now. Twenty nights reach the limit of
  // fifteen, so the user is asked first, and the question names 20 days and floor(5 * 20 / 60) = 1
  // minute.
  const summaryList = Array.from({ length: 20 }, (_, ago) => ({ startTime: Date.now() / 1000 - ago * day }))
  world.faults.set('w318tBleApi.sleepDataSummaryAll', { answer: { summaryList } })
  const page = openHome()
  await pass(5000)
  const later = [...document.querySelectorAll<HTMLElement>('[role=dialog] button')]
  later.find(({ textContent }) => textContent?.trim() === 'LATER')?.click()
  await pass(1000)
  expect(page.get('.problem').text()).toContain('The report(s) of 20 day(s) have not been synchronized')
  // Dismisses the missing nights. Only then does the same place tell of the battery, which has
  // been at 15 from the beginning.
  await page.get('.problem button[aria-label]').trigger('click')
  expect(page.get('.problem').text()).toContain('Low battery')
  await leave(page)
})

test('nights that were uploaded before the pillow got out of reach are shown', async () => {
  const monitor = await sleepOn('W318T')
  monitor.move('asleep')
  await pass(4 * MS_PER_HOUR)
  monitor.move('away')
  await pass(MS_PER_HOUR)
  const [last] = monitor.state.nights
  // Puts eleven copies in front, each `ago` days earlier, so the oldest comes first. Without the
  // clone every round would move the same night further back.
  for (let ago = 1; ago < 12; ago++) {
    const earlier = structuredClone(last)
    earlier.night.summary.startTime -= ago * 86_400
    monitor.state.nights.unshift(earlier)
  }
  const page = openHome()
  // At least one night must have arrived before the pillow is carried off, otherwise there would
  // be no new report to show.
  while (!world.server.nights.arrivals.length) await pass(100)
  monitor.carry(false)
  await pass(MS_PER_MINUTE)
  expect(page.text()).toContain('Is Not Connected')
  expect(page.text()).toContain('Sleep Score')
  await leave(page)
})

test('the temperature that a clip-on monitor sends only once stays on the page, rounded', async () => {
  const monitor = await sleepOn('TULME2T')
  monitor.state.room = { temperature: 22.6, humidity: 48.4 }
  const page = openHome()
  await pass(5000)
  // Looks every second for a minute, because a value that is sent only once would not come back
  // after being cleared. 22.6 is shown as 23 and 48.4 as 48.
  for (let second = 0; second < 60; second++) {
    expect(page.get('.bedroom-air').text()).toMatch(/23\s*℃\s*48 %/)
    await pass(1000)
  }
  // Changing the unit must convert the value that is already there: 22.6 * 1.8 + 32 = 72.68, shown
  // as 73.
  root.userExt.temperatureType = '2'
  await pass(100)
  expect(page.get('.bedroom-air').text()).toMatch(/73\s*℉\s*48 %/)
  await leave(page)
})

test('the page asks a clip-on monitor again that hasn’t measured the air yet', async () => {
  await sleepOn('TULME2T')
  // The empty answer is given only once, so figures on the page prove that it has asked again.
  world.faults.set('g730tBleApi.getTemperatureAndHumidity', { answer: { status: 0, temperature: 0, humidity: 0 } }, 1)
  const page = openHome()
  await pass(10_000)
  expect(page.get('.bedroom-air').text()).toMatch(/\d+\s*℃\s*\d+ %/)
  await leave(page)
})

test('recording hours that were set on another phone are shown after the next log-in, and not sent to the monitor', async () => {
  const monitor = await sleepOn('TULME')
  const { deviceId } = monitor
  const { keepHours, workingHours } = await import('../devices/bound/workingHours')
  // Longer than the monitor can record, as other apps may have written it.
  const hours = { startHour: 21, startMinute: 30, endHour: 14, endMinute: 0 }
  // The phone remembers 23:30 to 14:00, while the server has 21:30 to 14:00, which is 16.5 hours.
  // The server's hours must replace the others without being shortened.
  keepHours(deviceId, { ...hours, startHour: 23 })
  world.faults.set('/pro/scene/device/config', { answer: { status: 0, data: [hours] } })
  const page = openHome()
  await pass(5000)
  expect(workingHours(deviceId)).toEqual(hours)
  expect(monitor.sent.map(({ operation }) => operation)).not.toContain('setMonitorTime')
  await leave(page)
})

test('a pillow that doesn’t know its battery level yet is shown as such', async () => {
  await sleepOn('W540A')
  // The request itself succeeds, so the page has to recognize from the level alone that it isn't
  // known yet.
  world.faults.set('w540aBleApi.getBattery', { answer: { status: 0, battery: 255 } })
  const page = openHome()
  await pass(5000)
  expect(page.get('.battery-level').text()).toBe('Acquiring….')
  await leave(page)
})

test('opening the app in the evening doesn’t split the night', async () => {
  const monitor = await sleepOn('W318T')
  monitor.move('asleep')
  await pass(5 * MS_PER_HOUR)
  monitor.move('away')
  await pass(15 * MS_PER_HOUR)
  monitor.move('asleep')
  // The first night ended at about 03:10 and the second began at about 18:10. The page is opened
  // at about 19:10 and 20:40, and must leave the running night alone: there is still only one
  // arrival.
  for (const hours of [1, 1.5]) {
    await pass(hours * MS_PER_HOUR)
    const page = openHome()
    await pass(20_000)
    await leave(page)
    // The last night was uploaded meanwhile.
    expect(arrivalsOf(world, deviceOf('W318T'))).toEqual([1])
  }
  // It is about 07:40 now. The whole second night arrives at once, as the second entry.
  await pass(11 * MS_PER_HOUR)
  await router.replace('/license')
  const page = openHome()
  await pass(20_000)
  expect(arrivalsOf(world, deviceOf('W318T'))).toEqual([1, 1])
  await leave(page)
})
