/*
 * Works the alarm pages of several device kinds in a simulated bedroom. An alarm is compared from
 * three sides: its entry on the page, what the app loads through the device's controls, and what
 * the simulated device holds. `openList` saves an alarm before it opens the page, and the helpers
 * then look at the last one on each side. Faults make a device or the server answer late or not at
 * all, to show that the page still ends up with the right list.
 */
import { beforeEach, expect, test } from 'vitest'
import type { MusicPillow } from '../../../sim/devices/monitors/musicPillow'
import type { Fault } from '../../../sim/faults'
import type { Kind } from '../../../sim/models'
import type { World } from '../../../sim/world'
import { controls, find, home, open, openBedroom, path, says, tap, twin } from '../../../tests/bedroom'
import { deviceOf } from '../../../tests/nearby'
import { pass, soon } from '../../../tests/world'
import type { Alarm, Alarms } from '../../devices/capabilities/alarms'

let world: World

beforeEach(async () => {
  world = await openBedroom(['W672M'])
})

const pages: [kind: Kind, page: string][] = [
  ...(['QL461A', 'VEY2_B', 'VEY_RVB', 'TD650W', 'TD640B'] as const).map(
    (kind) => [kind, `${home[kind]}tab-alarm`] as [Kind, string],
  ),
  ['W672M', '/w672m_alarm'],
]

const alarmsOf = (kind: Kind) => controls(kind).alarms as Alarms
/** The alarm that was added last. Clocks also have one of their own. */
const lastAlarm = async (kind: Kind) => ((await soon(alarmsOf(kind).load())) as Alarm[]).at(-1) as Alarm
const lastSwitch = () => [...document.querySelectorAll<HTMLElement>('.entry [role="switch"]')].at(-1)
/**
 * The switch's label begins with the time, so five characters give, for example, `06:00`. Without
 * an entry both values are undefined.
 */
const shown = () => [lastSwitch()?.getAttribute('aria-label')?.slice(0, 5), lastSwitch()?.getAttribute('aria-checked')]

/**
 * Some simulated devices keep their alarms beside their state, others inside it; the default
 * covers the latter.
 */
function held(kind: Kind) {
  const { state, alarms = state.alarms } = twin(kind) as ReturnType<typeof twin> & { alarms?: typeof state.alarms }
  return alarms.at(-1)
}

async function openList(kind: Kind, page: string) {
  controls(kind).link.connect()
  await pass(5000)
  // Saved before the page opens, so there is an entry to act on. With `days` other than 0 it isn't
  // an alarm that rings once.
  await soon(alarmsOf(kind).save({ ...alarmsOf(kind).newAlarm(), days: 127 }), 10_000)
  await open(kind, page)
}

test.each(pages)('%s: a switch and the editor keep the time that another phone has set', async (kind, page) => {
  await openList(kind, page)
  // Stands for the other phone: the save goes past the page, and the switch is tapped only 100 ms
  // later. The tap must change `on` alone, and not send back the hour listed before.
  alarmsOf(kind).save({ ...(await lastAlarm(kind)), hour: 6 })
  await pass(100)
  lastSwitch()?.click()
  await pass(3000)
  expect([held(kind), shown()]).toMatchObject([{ hour: 6, on: false }, ['06:00', 'false']])

  alarmsOf(kind).save({ ...(await lastAlarm(kind)), hour: 5 })
  await pass(100)
  // Opens the editor of the last entry only, since a clock's own alarm may come before it.
  // Confirming without a change must then keep hour 5.
  document.querySelectorAll<HTMLElement>('.edit').forEach((entry, place, { length }) => {
    if (place === length - 1) entry.click()
  })
  await pass(2000)
  await tap('Yes', 3000)
  expect(held(kind)).toMatchObject({ hour: 5 })
})

test.each(pages)('%s: the page offers new alarms until the device is full', async (kind, page) => {
  await openList(kind, page)
  const button = () => document.querySelector<HTMLElement>('.times-list > .qv-button')
  // The button disappears when the device is full, which ends the loop. The limit of ten rounds
  // ends it if the button stays.
  for (let count = 0; button() && count < 10; count++) {
    button()?.click()
    await pass(1000)
    await tap('Yes', 5000)
  }
  expect(await soon(alarmsOf(kind).load())).toHaveLength(alarmsOf(kind).most)
})

const slow: [string, Fault][] = [
  ['late', { late: 2000 }],
  ['lost', { lost: true }],
]
test.each(slow)('the alarms of a pillow whose answers are %s are soon listed as they are', async (_, fault) => {
  await openList('W672M', '/w672m_alarm')
  world.faults.set(deviceOf('W672M').deviceName, fault)
  lastSwitch()?.click()
  await pass(20_000)
  // Lost answers come back after 20 seconds, and the page has ten more to recover. Late ones stay
  // late to the end.
  if (fault.lost) world.faults.clear()
  await pass(10_000)
  // The switch is compared with what the pillow holds and not with a fixed value, as a lost
  // exchange may leave the alarm on or off.
  expect(shown()).toEqual(['08:00', String(held('W672M')?.on)])
  expect(says()).not.toContain('Unknown')
})

const readings: [kind: Kind, page: string, reading: string][] = [
  ['QL461A', '/ql461Index/id?tab=tab-alarm', '/pro/ql461/clock/config/get'],
  ['VEY_RVB', '/rv22605Index/tab-alarm', '/pro/scene/clock/config/get'],
  ['VEY_RVB', '/rv22605Index/tab-timing', '/pro/device/aromaOpenSetting'],
  ['TD650W', '/td650wIndex/tab-alarm', '/pro/td650/clock/config/get'],
]
test.each(readings)('%s, %s: a change is listed at once, also while %s is late', async (kind, page, reading) => {
  const count = () => document.querySelectorAll('.entry').length
  const click = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)].at(-1)?.click()
  await open(kind, page)
  const before = count()
  click('.times-list > .qv-button')
  await pass(1000)
  // Set only now, so that the page has its first list and `before` counts real entries.
  world.faults.set(reading, { late: 10_000 })
  // Some lamps need the list to save an entry.
  await tap('Yes', 11_000)
  expect(count()).toBe(before + 1)
  const isOn = () => lastSwitch()?.getAttribute('aria-checked')
  expect(isOn()).toBe('true')
  lastSwitch()?.click()
  // Longer than the delay of 10 seconds, so a reading that was asked for at the tap has arrived
  // and must not turn the switch back.
  await pass(12_000)
  expect(isOn()).toBe('false')
  await pass(20_000)
  click('.edit')
  await pass(2000)
  click('.is-danger')
  // One second is far less than the delay, so the entry has to go without waiting for a new
  // reading.
  await pass(1000)
  expect(count()).toBe(before)
})

test('a pillow’s alarm that an older app has set is on, and keeps its snoozes when it is switched', async () => {
  await openList('W672M', '/w672m_alarm')
  const [record] = (twin('W672M').state as unknown as MusicPillow['state']).records
  // Written straight into the simulated pillow's record, past the app. The page is opened again
  // afterwards to list it.
  Object.assign(record, { repeat: 0, timestamp: 0, snoozeCount: 1 })
  await open('W672M', '/w672m_alarm')
  expect(shown()).toEqual(['08:00', 'true'])
  for (const on of [false, true]) {
    lastSwitch()?.click()
    await pass(5000)
    expect([shown(), held('W672M')]).toMatchObject([['08:00', String(on)], { on }])
  }
  // Both switchings have written the alarm, and neither may have dropped the snooze count that was
  // in the record.
  expect((twin('W672M').state as unknown as MusicPillow['state']).records).toMatchObject([{ snoozeCount: 1 }])
})

test('an alarm that rings once is listed as on if the server doesn’t say when it was set', async () => {
  world.dialect.terse = true
  // Opens another tab, so that the alarm list is first looked at after the save below.
  await openList('VEY2_B', `${home.VEY2_B}tab-light`)
  await soon(alarmsOf('VEY2_B').save({ ...(await lastAlarm('VEY2_B')), days: 0 }))
  await tap('Alarm')
  expect(shown()).toEqual(['08:00', 'true'])
})

test('a pillow that answers late takes a new alarm', async () => {
  await openList('W672M', '/w672m_alarm')
  world.faults.set(deviceOf('W672M').deviceName, { late: 2000 })
  await tap('Add Alarm')
  // Each answer takes 2 seconds, and saving may need several. Two entries are then expected: the
  // one from `openList` and the new one.
  await tap('Yes', 20_000)
  expect([path(), document.querySelectorAll('.entry').length]).toEqual(['/w672m_alarm', 2])
})

test('while the alarms are loading for the first time, the page says so', async () => {
  world.faults.set('/pro/scene/clock/get', { silent: true })
  // Opened without `openList`, which would load and save alarms beforehand. The silent server
  // keeps the page in its first loading, where it must not offer a new alarm yet.
  await open('VEY2_B', '/ql438BIndex/tab-alarm')
  expect(says()).toContain('Loading')
  expect(find('Add Alarm')).toBeUndefined()
})
