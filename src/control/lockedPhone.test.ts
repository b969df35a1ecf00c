/*
 * Locks a simulated phone at awkward moments: while a page connects, with commands still unsent,
 * while the connection drops, or while a sleep aid runs out. After the return each test compares
 * what the app believes, from its controls or its page, with what is expected, and several also
 * ask the simulated device. A new world is opened before each test, and the helpers work on that
 * world. Taps and settings differ on purpose: an old tap is dropped, but a setting is still
 * delivered.
 */
import { beforeEach, expect, test } from 'vitest'
import type { Kind } from '../../sim/models'
import type { World } from '../../sim/world'
import { controls, find, home, lamps, open, openBedroom, tap, twin } from '../../tests/bedroom'
import { pass } from '../../tests/world'
import type { Controls } from '../devices/capabilities/controls'
import { MS_PER_HOUR, MS_PER_MINUTE } from '../platform/time/units'

let world: World

beforeEach(async () => {
  world = await openBedroom()
})

/** The user locks the phone, and comes back later. */
async function lockFor(milliseconds: number, loses: boolean) {
  world.phone.lock(loses)
  await pass(milliseconds)
  world.phone.foreground()
  await pass(15_000)
}

/** Milliseconds after which a page is open, but its lamp isn't connected yet. */
const EARLY = 50

/**
 * Reads the simulated device and not the app, so a command that got through unnoticed shows up. A
 * device at rest gives `['off', false]`.
 */
const does = (kind: Kind) => [twin(kind).state.shines, twin(kind).state.plays]

/** Over Bluetooth the page waits for its own timers while it connects. */
const nearby: Kind[] = ['VEY2_B', 'VEY_RVB', 'TD640B', 'VEY_RVB_7']
/**
 * Four kinds, two tabs and both ways of locking make 16 cases.
 */
const pages = nearby.flatMap((kind) =>
  ['tab-light', 'tab-sleepAid'].flatMap((tab) => [true, false].map((loses) => [kind, tab, loses] as const)),
)

test.each(pages)(
  'the page of a %s that was locked while it connected connects, and switches nothing on (%s, messages lost: %s)',
  async (kind, tab, loses) => {
    await open(kind, `${home[kind]}${tab}`, {}, EARLY)
    await lockFor(2 * MS_PER_MINUTE, loses)
    expect([controls(kind).link.state, ...does(kind)]).toEqual(['connected', 'off', false])
  },
)

/**
 * Every lamp is tested with lost messages, and one of them also with messages that are kept.
 */
const locked = [...lamps.map((kind) => [kind, true] as const), ['VEY2_B', false] as const]

test.each(locked)(
  'a tap on a %s that wasn’t sent before the phone was locked is dropped (messages lost: %s)',
  async (kind, loses) => {
    await open(kind, `${home[kind]}tab-alarm`, {}, EARLY)
    const { light, sleepAid, alarms, preview } = controls(kind)
    // The promises aren't awaited here, because they must still be pending when the phone is
    // locked. If a lamp lacked one of these controls, its entry would be undefined and the
    // comparison with three times 'dropped' would fail.
    const taps = [light?.set({ lit: true }), sleepAid?.set({ music: true }), alarms?.preview?.(alarms.newAlarm())]
    await lockFor(2 * MS_PER_MINUTE, loses)
    expect([does(kind), await Promise.all(taps)]).toEqual([
      ['off', false],
      ['dropped', 'dropped', 'dropped'],
    ])
    // A dropped tap must not leave its switch on in the app either.
    expect([light?.state.lit, sleepAid?.state.music, preview?.isOn]).toEqual([false, false, false])
  },
)

test.each(nearby)('a %s that a locked phone has tried to connect in vain is connected at the return', async (kind) => {
  await open(kind, `${home[kind]}tab-light`)
  const { link } = controls(kind)
  // The phone is locked before the radio drops, so that the loss happens unseen. The attempt to
  // connect then falls into the locked hour.
  world.phone.lock(true)
  twin(kind).radio.drop()
  link.connect()
  await pass(MS_PER_HOUR)
  world.phone.foreground()
  await pass(15_000)
  expect(link.state).toBe('connected')
})

test('a setting that wasn’t sent before the phone was locked still reaches the clock', async () => {
  await open('TD640B', `${home.TD640B}tab-alarm`, {}, EARLY)
  const { alarms } = controls('TD640B') as Required<Controls>
  // Awaiting this at once would hold up the test before the phone is locked. The result is
  // collected after the return.
  const saved = alarms.save({ ...alarms.newAlarm(), hour: 5, record: { alarmId: 0 } })
  await lockFor(2 * MS_PER_MINUTE, false)
  expect([await saved, twin('TD640B').state.alarms]).toMatchObject(['done', [{ hour: 5 }]])
})

test.each(lamps)('after the sleep aid of a %s has ended unseen, its page says so', async (kind) => {
  await open(kind, `${home[kind]}tab-sleepAid`)
  expect(find('Sleep-Aid Light').getAttribute('aria-pressed')).toBe('true')
  await lockFor(2 * MS_PER_HOUR, true)
  expect([...does(kind), find('Sleep-Aid Light').getAttribute('aria-pressed')]).toEqual(['off', false, 'false'])
  // If the page still took the sleep aid for running, this tap would switch it off instead of on.
  await tap('Sleep-Aid Light', 5000)
  expect(does(kind)[0]).toBe('sleepAid')
})

test('a connection that was lost unseen is restored, and leaves no listeners', async () => {
  await open('VEY2_B', `${home.VEY2_B}tab-light`)
  const { link } = controls('VEY2_B')
  // Counted while connected, as the measure for the end: a listener left behind by the
  // reconnection would make the two counts differ.
  const before = world.kit.held()
  world.phone.lock(true)
  twin('VEY2_B').radio.drop()
  // `lockFor` would let 15 seconds pass after the return, and the state 'connecting' would be
  // missed.
  world.phone.foreground()
  expect(link.state).toBe('connecting')
  await pass(5000)
  expect([link.state, world.kit.held()]).toEqual(['connected', before])
})
