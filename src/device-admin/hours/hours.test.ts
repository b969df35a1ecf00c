/*
 * Mounts the page for the recording hours over a simulated phone, server and monitor, and checks
 * what each of them keeps after a save or an attempt to leave. Each test picks a start and an end
 * through the time picker, then presses save or back while simulated time passes. Faults are set
 * in the world before that, so that they hit the save itself.
 */
import { mount } from '@vue/test-utils'
import { getActivePinia, type Pinia } from 'pinia'
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { World } from '../../../sim/world'
import { deviceOf, openApp, twinOf } from '../../../tests/nearby'
import { openWorld, pass } from '../../../tests/world'

const CLIP = deviceOf('TULME2T')
const stored = () => localStorage.getItem(`pinorLetMonitor_${CLIP.deviceId}`)

let world: World
let page: ReturnType<typeof mount>

/** Nina has a clip-on monitor, and opens the page with its recording hours. */
beforeEach(async () => {
  world = openWorld('2024-03-08T20:00:00')
  const root = await openApp(world)
  await (await import('../../i18n')).loadTexts('en-us')
  root.deviceList = [CLIP]
  root.timeMode = 1
  const { roleEntry, storeScene } = await import('../../devices/scene/roles')
  // The page takes its monitor from the roles in the scene, so the device list alone is not
  // enough.
  storeScene({ sceneBase: { sceneId: 100, devices: [roleEntry(CLIP, 'monitor')] } })
  await (await import('../../devices/capabilities/controlsOf')).loadFamilies([CLIP])
  const router = (await import('../../app/router')).createAppRouter()
  const { default: SetMonitorDuration } = await import('./SetMonitorDuration.vue')
  page = mount(SetMonitorDuration, { global: { plugins: [getActivePinia() as Pinia, router] } })
  await pass(1000)
})
afterEach(() => {
  page.unmount()
  // The tests read the text of the whole body, so a message left over from one test would count in
  // the next.
  document.body.innerHTML = ''
})

async function turn(start: string, end: string) {
  const picker = page.getComponent({ name: 'TimePicker' })
  const rows = page.findAll('[aria-pressed]')
  for (const [row, text] of [start, end].entries()) {
    // The click chooses whether the picker edits the start or the end, so it has to come before
    // the new time.
    await rows[row].trigger('click')
    const [hour, minute] = text.split(':').map(Number)
    picker.vm.$emit('update:modelValue', { hour, minute })
  }
}

async function save(start: string, end: string) {
  await turn(start, end)
  await page.get('.is-right button').trigger('click')
  let said = ''
  for (let second = 0; second < 30; second++) {
    await pass(1000)
    // Text is gathered every second because a message that has vanished by the end would be
    // missed.
    said += document.body.textContent
  }
  return said
}

// Both limits are allowed: 22:00 to 01:00 crosses midnight and gives 120 + 60 = 180 minutes, 20:00
// to 12:00 gives 960. One minute less or more is refused, and so are equal times.
test.each([
  ['22:00', '01:00', 180],
  ['20:00', '12:00', 960],
  ['22:00', '00:59', undefined],
  ['20:00', '12:01', undefined],
  ['23:00', '23:00', undefined],
])('from %s to %s it records for %s minutes', async (start, end, duration) => {
  const said = await save(start, end)
  expect(Boolean(stored())).toBe(duration !== undefined)
  expect(said.includes('between 3~16 hours')).toBe(duration === undefined)
  if (duration) expect(twinOf(world, CLIP).state.hours.duration).toBe(duration)
})

test.each([
  ['g730tBleApi.setMonitorTime', { refuse: -1 }, 'Connection Failed'],
  ['g730tBleApi.connectDevice', { silent: true }, 'Connection Failed'],
  ['/pro/scene/config/tulme', { refuse: 1 }, 'No Network Connection'],
] as const)(
  '%s %o: the user reads why, and the old hours stay on the phone and the monitor',
  async (name, fault, reason) => {
    world.faults.set(name, fault)
    expect(await save('23:00', '07:00')).toContain(reason)
    expect(stored()).toBeNull()
    // The new hours would be 480 minutes. When the server refuses, the monitor has already
    // accepted them and must get the old ones back.
    expect(twinOf(world, CLIP).state.hours.duration).toBe(540)
  },
)

const left = () => world.faults.messages.get('page/back')?.times ?? 0

// The first press starts a save that is refused or still waiting after eight seconds. The second
// finds the same hours as that try, and leaves without saving again.
test.each([
  ['hours that are too short', '06:00', () => {}],
  ['a phone whose Bluetooth stays off', '23:00', () => world.phone.change({ bluetooth: false })],
  ['a server that is slow', '23:00', () => world.faults.set('/pro/scene/config/tulme', { late: 50_000 })],
])('%s: going back tries to save, and going back again leaves the page', async (_, start, happens) => {
  world.faults.set('ble/enable', { silent: true })
  happens()
  await turn(start, '07:00')
  const back = page.get('header button')
  await back.trigger('click')
  await pass(8000)
  expect(left()).toBe(0)
  await back.trigger('click')
  await pass(100)
  expect(left()).toBe(1)
})
