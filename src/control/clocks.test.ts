/*
 * Runs the pages of three clock lamps against a simulated world and checks them when the timing is
 * awkward: somebody leaves before the link is up, or an answer comes late or not at all. Each test
 * starts signed in at `/start` with the three lamps in the list, goes to pages by their path, and
 * mostly compares what the page shows with the state of the twin. A fault has to be set before the
 * step that sends the request it delays or refuses.
 */
import { mount } from '@vue/test-utils'
import { getActivePinia, type Pinia } from 'pinia'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { RouterView } from 'vue-router'
import type { ClockLamp } from '../../sim/devices/lamps/clockLamp'
import type { Kind } from '../../sim/models'
import type { World } from '../../sim/world'
import { deviceOf } from '../../tests/nearby'
import { openWorld, pass, signIn } from '../../tests/world'
import { createAppRouter } from '../app/router'
import type { Controls } from '../devices/families/controls'
import { controlsOf, letGoOfDevices, loadFamilies } from '../devices/families/controls'
import { loadTexts } from '../i18n'
import { go } from '../ui/navigation'
import './screens'

const ANNA = 1001
const MINUTE = 60_000

const home: Partial<Record<Kind, string>> = {
  TD650W: '/td650wIndex/',
  TD640B: '/td640bIndex/',
  VEY_RVB_7: '/rv22607Index/',
}
const clocks = Object.keys(home) as Kind[]

let world: World
let page: ReturnType<typeof mount>
const router = createAppRouter()

beforeEach(async () => {
  world = openWorld('2024-03-08T21:00:00')
  localStorage.setItem('agree_license', '1')
  await loadTexts('en-us')
  const root = await signIn(world, ANNA)
  root.bleEnable = true
  root.deviceList = clocks.map(deviceOf)
  // The controls are loaded before the page is mounted, since the tests take them from
  // `controlsOf` without waiting.
  await loadFamilies(root.deviceList)
  const { devices } = world.server
  for (const device of root.deviceList) {
    // A lamp that somebody holds already stays as it is, only the others are bound to the account.
    if (!devices.holdings(device.deviceId).length) devices.bind(ANNA, { ...device, deviceVersion: '1.05' })
  }
  await router.push('/start')
  page = mount(RouterView, { global: { plugins: [getActivePinia() as Pinia, router] }, attachTo: document.body })
})
afterEach(async () => {
  page.unmount()
  letGoOfDevices()
  // What is still on its way out belongs to this test.
  await pass(MINUTE)
})

const twin = (kind: Kind) => world.devices.find<ClockLamp>(deviceOf(kind).deviceName)
const controls = (kind: Kind) => controlsOf(deviceOf(kind)) as Controls
const says = () => document.body.textContent ?? ''

/**
 * `soon` is short where a test wants to act before the page is ready.
 */
async function open(kind: Kind, path: string, beside = {}, soon = 8000) {
  await go(path, { deviceType: deviceOf(kind).deviceType, ...beside })
  await pass(soon)
}

const find = (name: string) =>
  [...document.querySelectorAll('button')].find(
    (button) => button.getAttribute('aria-label') === name || button.textContent?.trim() === name,
  ) as HTMLElement
async function tap(name: string, soon = 1000) {
  find(name).click()
  await pass(soon)
}
const isOn = (name: string) => find(name).getAttribute('aria-checked') === 'true'

test.each(clocks)('fifty visits at a %s leave nothing behind', async (kind) => {
  const held = () => ({ ...world.kit.held(), timers: vi.getTimerCount(), asked: world.phone.open.size })
  const places = ['tab-light', 'tab-sleepAid', 'tab-alarm']
  async function visit(count: number) {
    // The waits differ, so that visits end at different stages of connecting. Visit 17 opens the
    // alarms, waits 700 milliseconds, taps Sleep-Aid and leaves after another 150.
    await open(kind, `${home[kind]}${places[count % 3]}`, {}, 100 * (count % 10))
    await tap('Sleep-Aid', 50 * (count % 7))
    await router.replace('/start')
  }
  // Each tab is opened once before the first count, so what is loaded once and then kept isn't
  // taken for something left behind.
  for (let count = 0; count < 3; count++) await visit(count)
  // By then nothing helps anybody to fall asleep any more.
  await pass(60 * MINUTE)
  const before = held()
  for (let count = 0; count < 50; count++) await visit(count)
  await pass(60 * MINUTE)
  expect(held()).toEqual(before)
})

describe('whoever has gone before the link is up', () => {
  test.each([
    ['from the page', () => router.replace('/start'), 'off'],
    ['to the alarms', () => tap('Alarm'), 'off'],
    ['to fall asleep', () => tap('Sleep-Aid'), 'sleepAid'],
  ] as const)('%s gets no light', async (_, leave, shines) => {
    const { lamp, path } = { lamp: twin('TD640B'), path: '/td640bIndex/tab-light' }
    // Connecting is held up for three seconds, and the page is left after one.
    world.faults.set('td640bBleApi.connectDevice', { late: 3000 }, 1)
    await open('TD640B', path, {}, 1000)
    await leave()
    await pass(15_000)
    // The link does come up later, so a missing light isn't due to a missing link.
    expect(controls('TD640B').link.state).toBe('connected')
    expect(lamp.state.shines).toBe(shines)
    expect(lamp.sent.map(({ operation }) => operation)).not.toContain('ligthSwitchOpertaion')
  })
})

test.each([
  ['TD650W', '/pro/td650/clock/config/get'],
  ['TD640B', 'td640bBleApi.getClockConfig'],
] as const)('while the alarms of a %s are read, none can be switched', async (kind, reading) => {
  await open(kind, `${home[kind]}tab-alarm`)
  // The alarms have been read once by now, so the list can be shown while the second reading is
  // held up for three seconds. The tap on the alarm falls into that time.
  await tap('Lighting')
  world.faults.set(reading, { late: 3000 }, 1)
  await tap('Alarm', 500)
  expect(isOn('07:00 a.m.')).toBe(false)
  await tap('07:00 a.m.')
  expect(isOn('07:00 a.m.')).toBe(false)
  await pass(5000)
  expect(twin(kind).state.alarms.some(({ on }) => on)).toBe(false)
})

test('a new volume is a change like any other', async () => {
  const before = controls('TD640B').alarms?.first()
  // The page gets this copy and `before` as two objects, so that a new volume makes them differ.
  const alarm = { ...before }
  const question = () => says().includes('like to save your changes')
  await open('TD640B', '/td640bIndex/tab-alarm')
  await open('TD640B', '/td640bAlarmDetail', { alarm, before })
  alarm.volume = 3
  await router.push('/start')
  await pass(1000)
  // The question keeps the user on the page, so the path hasn't changed.
  expect([router.currentRoute.value.path, question()]).toEqual(['/td640bAlarmDetail', true])
})

const keyText = ['Play Music', 'Turn On Sleep-Aid Light', 'Activate Aroma']
const ticks = () => keyText.map((text) => find(text).getAttribute('aria-pressed') === 'true')
const READING = 'rv22607BleApi.centerFuntionGet'

test('what the key of an aroma lamp does is what the lamp says, unless somebody has chosen already', async () => {
  const { state } = twin('VEY_RVB_7')
  await open('VEY_RVB_7', '/rv22607Index/tab-light')
  state.key = { musicSwitch: 0, lightSwitch: 1, fragranceSwitch: 1 }
  await open('VEY_RVB_7', '/v22607CenterBT')
  expect(ticks()).toEqual([false, true, true])
  await router.replace('/start')
  state.key = { musicSwitch: 1, lightSwitch: 0, fragranceSwitch: 0 }
  // The lamp now has music only, but its answer is three seconds late. Until then the page shows
  // the last known state, false, true, true, and the tap takes the aroma off: false, true, false.
  // The late answer would make it true, false, false and must not replace the choice.
  world.faults.set(READING, { late: 3000 }, 1)
  await open('VEY_RVB_7', '/v22607CenterBT', {}, 1000)
  await tap('Activate Aroma', 5000)
  expect(ticks()).toEqual([false, true, false])
})

test('a key of which nothing is known is not made to do nothing', async () => {
  world.faults.set(READING, { refuse: -1 })
  await open('VEY_RVB_7', '/v22607CenterBT')
  await tap('Done', 500)
  expect(says()).toContain('Failed')
  expect(router.currentRoute.value.path).toBe('/v22607CenterBT')
  // Both are still 1, so the failed reading hasn't been saved as a key with everything off.
  expect(twin('VEY_RVB_7').state.key).toMatchObject({ musicSwitch: 1, lightSwitch: 1 })
})

test('who opens the clock of somebody else comes home', async () => {
  await router.push('/td650wAlarmDetail?deviceType=41&mode=add')
  // The dot matches the slash at the start of the path.
  expect(router.currentRoute.value.path).toMatch(/^.index/)
})
