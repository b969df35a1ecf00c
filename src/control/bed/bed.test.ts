/*
 * Checks that the bed moves no longer than a touch asks for. The tests send pointer events to the
 * key that raises the back, let time pass, and compare the key codes that the twin received with
 * what its motors do. Among these codes 2 raises the back and 0 stops the bed. The last test
 * leaves the motors alone and follows the snoring level from the page into the store.
 */
import { beforeEach, expect, test } from 'vitest'
import type { Bed } from '../../../sim/devices/monitors/bed'
import type { World } from '../../../sim/world'
import { openScreens } from '../../../tests/app'
import { deviceOf } from '../../../tests/nearby'
import { openWorld, pass, signIn } from '../../../tests/world'
import { MS_PER_SECOND } from '../../platform/time/units'
import { useRoot } from '../../store/root'
import { go } from '../../ui/navigation'
import WheelCell from '../inputs/WheelCell.vue'
import '../ControlPage.vue'

let world: World
let page: Awaited<ReturnType<typeof openScreens>>
let twin: Bed

beforeEach(async () => {
  world = openWorld('2024-03-08T21:00:00')
  const root = await signIn(world, world.server.accounts.named('omar@example.com')?.userId)
  root.bleEnable = true
  root.deviceList = [{ ...deviceOf('FJR350'), snoreFlag: 1, snInterveneLevel: 0 }]
  twin = world.devices.find<Bed>('FJR0000000058')
  page = await openScreens()
})

/** Like the phone, without the kind of device in the address. */
async function open(id?: string) {
  await go('/fjr350', { id })
  await pass(5 * MS_PER_SECOND)
}

/** Raises the back. */
const key = () => document.querySelectorAll<HTMLElement>('.held-key')[1]
/**
 * The default key is looked up anew at each call. The event bubbles, so listeners further up, such
 * as on the window, hear it too.
 */
const finger = (type: string, pointerId = 1, on: EventTarget = key()) =>
  on.dispatchEvent(new PointerEvent(type, { pointerId, bubbles: true }))

const sent = () =>
  twin.sent
    .filter(({ operation }) => operation === 'telecontrol')
    .map(({ record }) => (record as { data: { keycode: number } }).data.keycode)

test('a tap moves the bed one step, and a longer press moves it until the finger is lifted', async () => {
  await open()
  finger('pointerdown')
  await pass(200)
  finger('pointerup')
  await pass(2 * MS_PER_SECOND)
  // One step is a single 2 without a 0 after it, and it leaves the back at 10.
  expect([sent(), twin.motors.at('back')]).toEqual([[2], 10])
  finger('pointerdown')
  await pass(2 * MS_PER_SECOND)
  // Another finger comes and goes with its own `pointerId`, which must not end the movement of the
  // first.
  finger('pointerdown', 2)
  finger('pointerup', 2)
  await pass(2 * MS_PER_SECOND)
  expect(twin.motors.moving).toBe(true)
  finger('pointerup')
  await pass(MS_PER_SECOND)
  expect([sent(), twin.motors.moving]).toEqual([[2, 2, 0], false])
})

test('the stop key works from the first touch, also with a second finger on the screen and with an alert open', async () => {
  await open()
  const stopKeys = () => document.querySelectorAll('.stop-key')
  // After 100 milliseconds the touch could still be a tap, after a second it is a long press. The
  // stop key must send its 0 in both cases.
  for (const held of [100, MS_PER_SECOND]) {
    finger('pointerdown')
    await pass(held)
    finger('pointerdown', 2, stopKeys()[0])
    await pass(MS_PER_SECOND)
    expect([sent().at(-1), twin.motors.moving]).toEqual([0, false])
    finger('pointerup', 1, document.body)
  }
  document.querySelectorAll<HTMLElement>('.positions button')[4].click()
  await pass(MS_PER_SECOND)
  // The position opens an alert with a stop key of its own, which makes two. Using that one also
  // closes the alert.
  expect([sent().at(-1), stopKeys().length, twin.motors.moving]).toEqual([25, 2, true])
  finger('pointerdown', 1, stopKeys()[1])
  await pass(MS_PER_SECOND)
  expect([sent().at(-1), stopKeys().length, twin.motors.moving]).toEqual([0, 1, false])
})

/** Events that end a movement without a lifted finger, and how long the finger was down, in milliseconds. */
const ends: [name: string, held: number, keys: number[], end: () => unknown][] = [
  ['the page closes', 3000, [2, 0], () => go('/start')],
  ['the page closes during a tap', 100, [], () => go('/start')],
  ['the other tab opens', 3000, [2, 0], () => document.querySelectorAll<HTMLElement>('nav button')[1].click()],
  ['the app goes to the background', 3000, [2, 0], () => world.phone.background()],
  ['the app is closed', 3000, [2, 0], () => window.dispatchEvent(new Event('pagehide'))],
  ['the key has lost its use at the limit', 30_000, [2, 0], () => finger('pointerup')],
]

test.each(ends)(
  '%s: the bed stops, and the late end of the touch doesn’t move it again',
  async (_, held, keys, end) => {
    await open()
    const touched = key()
    finger('pointerdown')
    await pass(held)
    await end()
    await pass(MS_PER_SECOND)
    expect(twin.motors.moving).toBe(false)
    // An event on a removed key doesn't bubble to the window, so the window gets one as well.
    // Where the page closed after 100 milliseconds, `keys` is empty: the late end must not count
    // as a tap.
    finger('pointerup', 1, touched)
    finger('pointerup', 1, window)
    await pass(5 * MS_PER_SECOND)
    expect([sent(), twin.motors.moving]).toEqual([keys, false])
  },
)

test('when the server refuses a level, the page shows the previous one again', async () => {
  await open('snore')
  const row = () => page.findComponent(WheelCell)
  expect(row().text()).toContain('Low')
  world.faults.set('/pro/account/device/snore/update', { refuse: 1, late: MS_PER_SECOND }, 1)
  row().props('apply')(2)
  // The answer takes a second, so at 500 milliseconds the page shows the new level before the
  // server has refused it.
  await pass(500)
  expect(row().text()).toContain('High')
  await pass(5 * MS_PER_SECOND)
  expect(row().text()).toContain('Low')
  row().props('apply')(2)
  await pass(MS_PER_SECOND)
  expect([row().text(), useRoot().deviceList[0].snInterveneLevel]).toEqual([expect.stringContaining('High'), 2])
  document.querySelector<HTMLElement>('[role=switch]')?.click()
  await pass(MS_PER_SECOND)
  // Switching off hides the row but keeps level 2 in the store.
  expect([row().exists(), useRoot().deviceList[0]]).toMatchObject([false, { snoreFlag: 0, snInterveneLevel: 2 }])
})
