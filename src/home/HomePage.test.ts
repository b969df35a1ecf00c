/*
 * Mounts the home page in a simulated world of server, phone and devices, and checks what a user
 * sees and which requests, commands and navigations result. Before each test the modules are
 * loaded anew and a user is signed in, so `world`, `router`, `root` and `HomePage` belong to that
 * test alone. Time moves with `pass`, so the durations in a test decide which answers have arrived
 * when it looks.
 */
import { mount } from '@vue/test-utils'
import { getActivePinia, type Pinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Router } from 'vue-router'
import { identityOf } from '../../sim/models'
import type { World } from '../../sim/world'
import { openWorld, pass, signIn, soon } from '../../tests/world'
import { MS_PER_HOUR, MS_PER_MINUTE } from '../platform/time/units'

let world: World
let router: Router
let root: ReturnType<typeof import('../store/root').useRoot>
let HomePage: typeof import('./HomePage.vue').default

const bed = () => world.devices.find('R600000000038')
const openHome = () => mount(HomePage, { global: { plugins: [getActivePinia() as Pinia, router] } })
/**
 * Goes to whichever of the two paths isn't open, since the router ignores a navigation to the
 * current one. A real change of screen is what removes the alerts.
 */
async function leave(page: ReturnType<typeof openHome>) {
  page.unmount()
  await router.replace(router.currentRoute.value.path === '/start' ? '/login' : '/start')
}
const alert = () => document.querySelector('[role=dialog]')?.textContent ?? ''

/**
 * Presses nothing if no button has exactly this text, so `press('')` suits a visit where no alert
 * is expected.
 */
function press(text: string) {
  const buttons = [...document.querySelectorAll<HTMLElement>('[role=dialog] button')]
  buttons.find(({ textContent }) => textContent?.trim() === text)?.click()
}

/** Anna has just logged in. */
beforeEach(async () => {
  // Must precede the imports below: they then build new modules, and no state at module level
  // survives from the last test.
  vi.resetModules()
  world = openWorld('2024-03-08T22:30:00')
  localStorage.setItem('agree_license', '1')
  root = await signIn(world)
  await (await import('../i18n')).loadTexts('en-us')
  router = (await import('../app/router')).createAppRouter()
  HomePage = (await import('./HomePage.vue')).default
  const { loadFamilies } = await import('../devices/capabilities/controlsOf')
  await loadFamilies([{ deviceId: '38000001', deviceType: 38, deviceName: 'R600000000038' }])
  await soon((await import('../devices/bound/loadDevices')).commonCallWhenLogin())
})

afterEach(() => {
  // Alerts are looked up in the whole document, so one left open would be read by the next test.
  document.body.innerHTML = ''
})

test('ten visits leave no timers, listeners or requests', async () => {
  const held = () => ({
    ...world.kit.held(),
    timers: vi.getTimerCount(),
    topics: world.phone.subscribed.size,
    asked: world.phone.open.size,
    live: bed().live.filter((stream) => stream.running()).length,
  })
  async function visit(milliseconds: number) {
    const page = openHome()
    await pass(milliseconds)
    await leave(page)
  }
  bed().move('asleep')
  // The first visit isn't compared: what is loaded once and kept for good is then part of `before`
  // as well as of the final count.
  await visit(5000)
  await pass(MS_PER_MINUTE)
  const before = held()
  // Without this, a stream that the first visit left running would be in both counts and go
  // unnoticed.
  expect(before.live).toBe(0)
  // Visits of 0, 80, … 720 ms leave the page at different stages of its loading, the first one
  // right after mounting.
  for (let count = 0; count < 10; count++) await visit(80 * count)
  await pass(MS_PER_MINUTE)
  expect(held()).toEqual(before)
})

/** Opens the page, taps a button of the alert, and leaves. */
async function visitAndPress(button: string) {
  const page = openHome()
  await pass(5000)
  const asked = alert()
  press(button)
  await pass(1000)
  await leave(page)
  return asked
}

test('the live values are kept while another tab is open, but not after a lost connection', async () => {
  const heart = (page: ReturnType<typeof openHome>) => page.find('dd').text()
  bed().move('asleep')
  const page = openHome()
  await pass(15_000)
  expect(heart(page)).toMatch(/^\d\d/)
  page.unmount()
  await pass(5 * MS_PER_MINUTE)
  const again = openHome()
  // The first check comes before any time has passed, so the value must be the kept one; the
  // others cover the seconds until new data arrives.
  for (let second = 0; second < 12; second++) {
    expect(heart(again)).toMatch(/^\d\d/)
    await pass(1000)
  }
  world.devices.server.closeNode(bed())
  await pass(6000)
  expect(heart(again)).toMatch(/^--/)
  await pass(8000)
  expect(heart(again)).toMatch(/^\d\d/)
  again.unmount()
})

test.each([{ refuse: -3 }, { silent: true }] as const)(
  'a monitor on Wi-Fi connects though the Bluetooth permission answers %o',
  async (fault) => {
    world.faults.set('system/requestBlePermission', fault)
    const page = openHome()
    await pass(3000)
    expect([...world.faults.messages.keys()]).toContain('system/requestBlePermission')
    expect(page.text()).toContain('Left Bed')
    page.unmount()
  },
)

test('a late answer about the other side is dropped when the user has gone back to their own', async () => {
  world.faults.set('/pro/device/api/bind/info', { late: 3000 })
  const page = openHome()
  const [left, right] = page.findAll('[aria-pressed]')
  await right.trigger('click')
  await pass(1000)
  // The answer is due three seconds after its request, so it arrives during the five seconds
  // below, when the left side is chosen again.
  await left.trigger('click')
  await pass(5000)
  expect(left.attributes('aria-pressed')).toBe('true')
  world.faults.clear()
  await right.trigger('click')
  await pass(500)
  expect(right.attributes('aria-pressed')).toBe('true')
  // Exactly two streams: the first has stopped and the right side's runs. One opened by the late
  // answer would be a third.
  expect(bed().live.map((stream) => stream.running())).toEqual([false, true])
  page.unmount()
})

test.each([
  ['before the tap', 1, ['true']],
  ['also after it', 2, ['false', 'true']],
])('a tap on the other side sends a new request when the server has failed %s', async (_, failures, opened) => {
  // The page also asks while opening, which uses up one failure. With 1, the tap succeeds at once;
  // with 2, the first tap fails as well and the second succeeds.
  world.faults.set('/pro/device/api/bind/info', { refuse: 1 }, failures)
  const page = openHome()
  await pass(1000)
  const [, right] = page.findAll('[aria-pressed]')
  for (const isOpen of opened) {
    await right.trigger('click')
    await pass(2000)
    expect(right.attributes('aria-pressed')).toBe(isOpen)
    expect(document.querySelector('.qv-toast p')?.textContent).toBe(isOpen === 'true' ? undefined : 'Failed')
  }
  // The partner may have stopped sharing.
  world.faults.set('/pro/device/api/bind/info', { refuse: 1 })
  world.phone.background()
  world.phone.foreground()
  await pass(2000)
  expect(right.attributes('aria-pressed')).toBe('false')
  page.unmount()
})

test.each([
  [2, 'https://velorenta.example/dark', ['https://velorenta.example/dark']],
  [1, 'https://velorenta.example/dark', []],
  [2, '', []],
])(
  'a tip of type %i with the page “%s” opens %j, and is a button only then',
  async (contentStatus, content, opened) => {
    // A page opens only if `contentStatus` is 2 and `content` isn't empty; each of the other two
    // rows breaks one of these conditions.
    const data = [{ type: 4, data: { tips: 'Sleep in the dark', content, contentStatus } }]
    world.faults.set('/pro/flow/configFlowApp/get', { answer: { status: 0, data } })
    const page = openHome()
    await pass(1000)
    const tip = page.get('.tip')
    expect(tip.text()).toContain('Sleep in the dark')
    expect(tip.element.tagName).toBe(opened.length ? 'BUTTON' : 'DIV')
    await tip.trigger('click')
    await pass(100)
    expect(world.phone.elsewhere.map(({ url }) => url)).toEqual(opened)
    page.unmount()
  },
)

test('a new firmware is offered once after a log-in, and not again after it was declined', async () => {
  root.showSleepThreeHoursTip = false
  expect(await visitAndPress('Ignore')).toContain('Firmware V1.53 Update')
  expect(await visitAndPress('')).toBe('')
  // Puts the kind back on the list of unannounced firmware, as after a new log-in. The refusal is
  // remembered per version in local storage, so still nothing appears.
  root.setShowNewVersion(38, true)
  expect(await visitAndPress('')).toBe('')

  localStorage.removeItem('newver_38_1.53')
  const push = vi.spyOn(router, 'push').mockResolvedValue()
  await visitAndPress('Updating Now')
  expect(push).toHaveBeenCalledWith(expect.objectContaining({ path: '/tcpupgrade', query: { deviceType: 38 } }))
})

test('the firmware of a Bluetooth light is also offered here', async () => {
  const { deviceId, deviceName, deviceType, version: deviceVersion } = identityOf('VEY_RVB')
  const light = { deviceId, deviceName, deviceType, deviceVersion }
  world.server.devices.bind(1001, light)
  await (await import('../devices/capabilities/controlsOf')).loadFamilies([light])
  // The light was bound at the server after the log-in, so the list must be loaded again before
  // the page can know it.
  await soon((await import('../devices/bound/loadDevices')).commonCallWhenLogin())
  // Opening another screen removes the alerts.
  await router.replace('/start')
  expect(await visitAndPress('Ignore')).toMatch(/Aroma Lamp.* Firmware/)
  expect(await visitAndPress('Ignore')).toContain('Smart Mattress Firmware')
})

test('after three hours of sleep the report is offered, until the user declines', async () => {
  const question = 'more than three hours'
  root.setShowNewVersion(38, false)
  bed().move('asleep')
  // A visit takes six seconds and reads the alert after five: first at 2:59:55, without a
  // question, then at 3:00:11, with one.
  await pass(3 * MS_PER_HOUR - 10_000)
  expect(await visitAndPress('')).toBe('')
  await pass(10_000)
  const push = vi.spyOn(router, 'push').mockResolvedValue()
  expect(await visitAndPress('View Report Now')).toContain(question)
  expect(push).toHaveBeenCalledWith(expect.objectContaining({ path: '/report' }))
  expect(await visitAndPress('Cancel')).toContain(question)
  expect(await visitAndPress('')).toBe('')
})

test('a monitor for one user ends a night of three hours when the app is opened', async () => {
  const { roleEntry, storeScene } = await import('../devices/scene/roles')
  const pad = { deviceId: '89000001', deviceType: 20489 }
  storeScene({ sceneBase: { sceneId: 100, devices: [roleEntry(pad, 'monitor')] } })
  const monitor = world.devices.find('KTV3000000089')
  const ended = () => monitor.sent.some(({ operation }) => operation === 'stopCollect')
  monitor.depart()
  // Four empty hours come first: if they counted as sleep, the night would already be ended at the
  // first visit.
  await pass(4 * MS_PER_HOUR)
  monitor.move('asleep')
  await pass(3 * MS_PER_HOUR - 10_000)
  await visitAndPress('')
  expect(ended()).toBe(false)
  await pass(10_000)
  await visitAndPress('')
  expect(ended()).toBe(true)
})

test('when the reports can’t be loaded the page says so, and requests them again', async () => {
  // Fails twice: for the request on opening and for the one by the button. The third, within six
  // seconds, is made without a tap.
  world.faults.set('/pro/data/history/getLastestDayWeekMonth', { refuse: 1 }, 2)
  const page = openHome()
  await pass(1000)
  const isMissed = () => [page.find('.sync').exists(), page.find('.try-again').exists()]
  expect(isMissed()).toEqual([false, true])
  await page.get('.try-again button').trigger('click')
  await pass(1000)
  expect(isMissed()).toEqual([false, true])
  await pass(6000)
  expect(isMissed()).toEqual([true, false])
  await leave(page)
})

test('while the server takes long to send the reports, the page shows that they are loading', async () => {
  world.faults.set('/pro/data/history/getLastestDayWeekMonth', { late: 20_000 }, 1)
  const page = openHome()
  await pass(5000)
  expect(page.text()).toContain('Daily Report')
  expect(page.find('.sync').exists()).toBe(false)
  await pass(20_000)
  expect(page.find('.sync').exists()).toBe(true)
  await leave(page)
})

test('an outdated heart rate is removed from the page, and the live data is requested again', async () => {
  const heart = (page: ReturnType<typeof openHome>) => page.find('dd').text()
  const starts = () => bed().sent.filter(({ operation }) => operation === 'startRealData').length
  bed().move('asleep')
  const page = openHome()
  await pass(15_000)
  expect(heart(page)).toMatch(/^\d\d/)
  const before = starts()
  // The connection stays, but no more live data arrives, so the page itself has to notice that the
  // value is old.
  world.faults.set('r600TcpApi.registerRealDataCallback', { silent: true })
  await pass(25_000)
  expect(heart(page)).toMatch(/^--/)
  // Exactly one new request in these 25 seconds: the page must not repeat it while it waits.
  expect(starts()).toBe(before + 1)
  world.faults.clear()
  await pass(5000)
  expect(heart(page)).toMatch(/^\d\d/)
  await leave(page)
})

test('a firmware is offered after the night was synced, until the user answers', async () => {
  const { roleEntry, storeScene } = await import('../devices/scene/roles')
  const pad = { deviceId: '89000001', deviceType: 20489, deviceName: 'KTV3000000089' }
  storeScene({ sceneBase: { sceneId: 100, devices: [roleEntry(pad, 'monitor')] } })
  // The store finds the device by name and type, so `pad` needs both; without a match the update
  // would be dropped silently.
  root.UPDATE_DEVICE({ ...pad, upgradeInfo: { devVer: '9.00', descr: '', devType: pad.deviceType } as never })
  root.setShowNewVersion(pad.deviceType, true)
  world.devices.find(pad.deviceName).move('asleep')
  await pass(8 * MS_PER_HOUR)
  const page = openHome()
  await pass(2000)
  // While the night is syncing, the offer is held back, though it is already due.
  expect([alert(), page.text()]).toEqual(['', expect.stringContaining('Sleep Report is syncing')])
  await pass(30_000)
  expect(alert()).toContain('Firmware V9.00')
  await leave(page)
  expect(await visitAndPress('Ignore')).toContain('Firmware V9.00')
  expect(await visitAndPress('')).toBe('')
})
