/*
 * Runs the real controls of the aroma light against a simulated server and a simulated light, with
 * faults put in between. Many tests compare three things: the outcome that the user is told, the
 * list that the app shows, and what the light holds. Alarms and aroma timers share the tests of
 * their syncing through `lists`. The rest follows the sleep aid, previews, snoozing and the key
 * over simulated hours. `beforeEach` builds a new world for each test, while `open` restarts just
 * the app inside it.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { AromaLight } from '../../../../sim/devices/lamps/aromaLight'
import type { World } from '../../../../sim/world'
import { deviceOf, openApp } from '../../../../tests/nearby'
import { openWorld, pass, soon } from '../../../../tests/world'
import { beginMoment } from '../../../platform/time/moment'
import { MS_PER_HOUR, MS_PER_MINUTE } from '../../../platform/time/units'
import type { Controls } from '../../capabilities/controls'
import type { Outcome } from '../../capabilities/outcome'

const ANNA = 1001
const device = deviceOf('VEY_RVB')

let world: World
let light: AromaLight

/** Restarts the app. */
async function open() {
  // Forgets all loaded modules and the state in them. The world stays, so what a restarted app
  // still knows comes from storage, the server or the light.
  vi.resetModules()
  await openApp(world, ANNA)
  // Imported here and not at the top, since a static import would keep the modules from before the
  // reset.
  const { controlsOf, loadFamilies } = await import('../../capabilities/controlsOf')
  await loadFamilies([device])
  const controls = controlsOf(device) as Required<Controls>
  await soon(controls.ready(), 10_000)
  return controls
}

beforeEach(async () => {
  vi.resetModules()
  // Tests count from 20:00: something set for 21:00 is due after one hour, an alarm for 7:00 after
  // eleven.
  world = openWorld('2024-03-08T20:00:00')
  world.server.devices.bind(ANNA, { ...device, deviceVersion: '1.08' })
  light = world.devices.find<AromaLight>(device.deviceName)
})

/**
 * The part that alarms and aroma timers have in common, which lets one test body serve both.
 */
interface Entry {
  on: boolean
  hour: number
}
interface SyncedList {
  load(): Promise<Entry[] | undefined>
  save(entry: Entry): Promise<Outcome>
  remove(entry: Entry): Promise<Outcome>
}

const ALARMS = '/pro/scene/clock'
/**
 * Alarms have separate commands for writing and deleting; aroma timers use one for both, so it is
 * named twice.
 */
const lists: [
  what: string,
  paths: string,
  operations: [write: string, drop: string],
  of: (c: Required<Controls>) => SyncedList,
][] = [
  ['alarms', ALARMS, ['colockConfig', 'clockOperation'], ({ alarms }) => alarms as SyncedList],
  [
    'aroma timers',
    '/pro/device/aromaOpenSetting',
    ['timingSwitchConfig', 'timingSwitchConfig'],
    ({ aromaTimers }) => aromaTimers as SyncedList,
  ],
]
/**
 * One entry for both lists: `days` is for the alarm, `lasts` for the aroma timer. It repeats
 * daily, so it can't count as rung.
 */
const first = ({ alarms }: Required<Controls>) => ({ ...alarms.newAlarm(), days: 127, hour: 21, lasts: 90 })
/**
 * Reads both stores of the light, so an entry that was added twice shows up as two hours.
 */
const held = () => [...light.state.alarms, ...light.state.timers].map(({ hour }) => hour)

test.each(lists)('%s stay listed until server and light have deleted them', async (_, path, [, drop], of) => {
  const controls = await open()
  await soon(of(controls).save(first(controls)))
  const [entry] = (await soon(of(controls).load())) ?? []
  // The server deletes the entry, but the light refuses once and keeps it.
  world.faults.set(`rv22605Api.${drop}`, { refuse: -1 }, 1)
  expect(await soon(of(controls).remove(entry))).toBe('unconfirmed')

  // After the restart the entry can't come from the server any more; the app must have stored that
  // its deletion is unfinished.
  const later = await open()
  const [kept, ...others] = (await soon(of(later).load())) ?? []
  // `others` must be empty: the entry is listed once, although it is known from more than one
  // place.
  expect([kept, others, held()]).toMatchObject([{ on: true, hour: 21 }, [], [21]])
  // The server has deleted it already, and would refuse.
  world.faults.set(`${path}/del`, { refuse: 1 })
  // Done in spite of the server's refusal, because just the light's part was left to do.
  expect(await soon(of(later).remove(kept))).toBe('done')
  expect([await soon(of(later).load()), held()]).toEqual([[], []])
})

test.each(lists)(
  '%s that the server has deleted without an answer don’t stay in the light',
  async (_, path, __, of) => {
    const controls = await open()
    await soon(of(controls).save(first(controls)))
    const [entry] = (await soon(of(controls).load())) ?? []
    // The server carries out the deletion, but its answer gets lost.
    world.faults.set(`${path}/del`, { lost: true }, 1)
    // The list is silent too, so the app can't look up whether the entry is gone. Aroma timers are
    // listed under the path itself, alarms under a longer one.
    world.faults.set(path === ALARMS ? `${path}/config/get` : path, { silent: true })
    // It can't be told what the server did, so the app must not report success. The long wait
    // leaves room for requests that get no answer.
    expect(await soon(of(controls).remove(entry), 200_000)).toBe('unsaved')
    world.faults.clear()
    // The elements are evaluated from left to right, so `held` looks after the load, which has
    // found the entry missing on the server and removed it from the light.
    expect([await soon(of(controls).load(), 10_000), held()]).toEqual([[], []])
  },
)

test('an alarm whose deletion a gateway has answered, in place of the server, doesn’t stay in the light', async () => {
  const { alarms } = await open()
  await soon(alarms.save(alarms.newAlarm()))
  const [alarm] = (await soon(alarms.load())) ?? []
  // Deleted directly on the server, as if the request had arrived there and just its answer had
  // been replaced.
  world.server.lamps.dropAlarm(world.server.lamps.ownAlarm(ANNA, Number(alarm.id)))
  world.faults.set('network/data', { answer: { status: 504, data: 'Gateway Timeout' } }, 1)
  // A 504 says nothing about the deletion itself. The alarm is gone from the server, so the
  // outcome is done, and the light has to drop it as well.
  expect(await soon(alarms.remove(alarm))).toBe('done')
  expect(held()).toEqual([])
})

test.each(lists)('%s that the light refuses to change again are listed as it has them', async (_, __, [write], of) => {
  const controls = await open()
  const entry = first(controls)
  expect(await soon(of(controls).save(entry))).toBe('done')
  // `Object.assign` changes the same entry, which has kept the record of the first save. So this
  // is a change and not a second entry.
  expect(await soon(of(controls).save(Object.assign(entry, { hour: 22 })))).toBe('done')
  world.faults.set(`rv22605Api.${write}`, { refuse: -1 }, 1)
  expect(await soon(of(controls).save(Object.assign(entry, { hour: 23 })))).toBe('unconfirmed')
  // Both show 22, the last hour that the light accepted, and not the 23 that it refused.
  expect([await soon(of(controls).load()), held()]).toMatchObject([[{ hour: 22 }], [22]])
})

test.each(lists)('%s that the light has never received are listed as off', async (_, _path, [write], of) => {
  const controls = await open()
  const entry = first(controls)
  // Refuses the very first write, so the light has nothing of this entry.
  world.faults.set(`rv22605Api.${write}`, { refuse: -1 }, 1)
  expect(await soon(of(controls).save(entry))).toBe('unconfirmed')
  const [shown] = (await soon(of(controls).load())) ?? []
  // Shown as off although it was saved as on: the light doesn't know it and wouldn't start it.
  expect([shown.on, held()]).toEqual([false, []])
  // The user saves again in the open editor.
  expect(await soon(of(controls).save(Object.assign(entry, { hour: 22 })))).toBe('done')
  // `toMatchObject` also compares the length of an array, so this proves that the second save
  // didn't add another entry.
  expect(await soon(of(controls).load())).toMatchObject([{ on: true, hour: 22 }])
  expect(held()).toEqual([22])
})

test('after a reset of the light its alarms are listed as off, and can be switched on again', async () => {
  const controls = await open()
  await soon(controls.alarms.save(first(controls)))
  expect(await soon(controls.reset(beginMoment()))).toBe(true)
  await pass(1000)
  const [alarm] = (await soon(controls.alarms.load())) ?? []
  // The server still has the alarm, but the light lost it in the reset, so it must not look
  // active.
  expect([alarm.on, held()]).toEqual([false, []])
  // The copy keeps the record, so switching it on writes the listed alarm to the light again.
  expect(await soon(controls.alarms.save({ ...alarm, on: true }), 10_000)).toBe('done')
  expect([await soon(controls.alarms.load()), held()]).toMatchObject([[{ on: true }], [21]])
})

test('a change that the light refuses isn’t shown, and an alarm that only the server has deleted can be saved again', async () => {
  const controls = await open()
  const { alarms } = controls
  await soon(alarms.save(first(controls)))
  const [alarm] = (await soon(alarms.load())) ?? []
  world.faults.set('rv22605Api.colockConfig', { refuse: -1 }, 1)
  await soon(alarms.save({ ...alarm, on: false }))
  // The light still has the alarm switched on and will ring, so the list has to say so.
  expect(await soon(alarms.load())).toMatchObject([{ on: true }])
  // Now the server deletes the alarm while the light keeps it.
  world.faults.set('rv22605Api.clockOperation', { refuse: -1 }, 1)
  await soon(alarms.remove(alarm))
  const [left] = (await soon(alarms.load())) ?? []
  // The record in `left` has a number that the server no longer knows, and saving must work all
  // the same.
  expect(await soon(alarms.save({ ...left, hour: 5 }))).toBe('done')
  // Exactly one alarm is left on both sides, with the new hour.
  expect([await soon(alarms.load()), held()]).toMatchObject([[{ on: true, hour: 5 }], [5]])
})

test('aroma timers work without the phone, and the key does what the user has chosen', async () => {
  const controls = await open()
  const { aromaTimers, centreKey } = controls
  await soon(aromaTimers.save({ on: true, hour: 21, minute: 0, lasts: 90 }))
  // 2 is the third choice, the scent.
  expect(await soon(centreKey.save([2]))).toBe('done')
  expect(await soon(centreKey.load())).toEqual([2])
  // The phone leaves, so from here on the light must act by what it has stored.
  light.carry(false)
  // About 21:06, shortly after the start. The scent is 2 because timers are written with the
  // moderate rate.
  await pass(1.1 * MS_PER_HOUR)
  expect(light.state.scent).toBe(2)
  // About 22:36; the 90 minutes ended at 22:30.
  await pass(1.5 * MS_PER_HOUR)
  expect(light.state.scent).toBe(0)
  light.pressKey()
  // The key starts the scent alone, as the other two choices weren't selected.
  expect([light.state.scent > 0, light.state.shines, light.state.plays]).toEqual([true, 'off', false])
})

test('the scent belongs to the sleep aid, which ends when its last part is switched off', async () => {
  const { sleepAid, aroma } = await open()
  await soon(sleepAid.begin())
  expect(aroma.state).toEqual({ on: true, rate: 'moderate' })
  await soon(aroma.set({ rate: 'fast' }))
  // 3 is the light's number for fast.
  expect([light.state.scent, aroma.state.rate]).toEqual([3, 'fast'])
  await soon(aroma.set({ on: false }))
  await soon(sleepAid.set({ light: false }))
  await soon(sleepAid.set({ music: false }))
  // Scent, light and music are all off now, which ends the sleep aid in the light, too.
  expect(light.helpsSleep).toBe(false)
  await soon(sleepAid.set({ music: true }))
  // Music that is switched on alone doesn't bring back the scent.
  expect([light.state.scent, light.state.plays]).toEqual([0, true])
  await soon(sleepAid.set({ music: false }))
  // The user opens the sleep aid again.
  await soon(sleepAid.begin())
  // Moderate and not the earlier fast: switching off has stored rate 0, which the next start
  // replaces with the default.
  expect([light.state.scent, light.state.plays]).toEqual([2, true])
  await pass(MS_PER_HOUR)
  // The app's own state must follow when the light ends everything by itself.
  expect([light.state.scent, light.state.plays, light.state.shines, aroma.state.on]).toEqual([0, false, 'off', false])
})

test.each([{ music: true }, { light: true }])(
  'what is switched on right after the last part of the sleep aid also ends by itself: %j',
  async (change) => {
    const { sleepAid, aroma } = await open()
    await soon(sleepAid.begin())
    await soon(aroma.set({ on: false }))
    await soon(sleepAid.set({ light: false }))
    // Not awaited: the next change has to come while this last part is still being switched off.
    sleepAid.set({ music: false })
    await pass(20)
    expect(await soon(sleepAid.set(change))).toBe('done')
    // Just the part from `change` is on; the spread overrides one of the two `false` values.
    expect(sleepAid.state).toMatchObject({ light: false, music: false, ...change })
    expect(light.state).toMatchObject({ shines: change.light ? 'sleepAid' : 'off', plays: Boolean(change.music) })
    await pass(MS_PER_HOUR)
    // An hour later it is off, so the new part was started with an end and not left running.
    expect(light.state).toMatchObject({ shines: 'off', plays: false })
  },
)

test.each([{ light: true }, { music: true }])(
  'what is switched on beside the scent, after an alarm was tried, goes on with the shown duration: %j',
  async (change) => {
    const { sleepAid, alarms } = await open()
    await soon(sleepAid.begin())
    await soon(sleepAid.set({ minutes: 45 }))
    // Part of the 45 minutes is over before the alarm is tried.
    await pass(20 * MS_PER_MINUTE)
    const resume = sleepAid.pause?.()
    // With an alarm `preview` starts it, without one it ends it. The sleep aid is paused around
    // both.
    await soon(alarms.preview?.(alarms.newAlarm()) as Promise<Outcome>)
    await soon(alarms.preview?.() as Promise<Outcome>)
    resume?.()
    await pass(5000)
    await soon(sleepAid.set({ light: false }))
    await soon(sleepAid.set({ music: false }))
    // The scent alone keeps the sleep aid going, so the next part joins one that is already
    // running.
    expect(light.state).toMatchObject({ shines: 'off', plays: false, scent: 2 })
    expect(await soon(sleepAid.set(change))).toBe('done')
    expect(light.state).toMatchObject({ shines: change.light ? 'sleepAid' : 'off', plays: Boolean(change.music) })
    // Compared with the shown minutes and not with a fixed number: what matters is that app and
    // light agree.
    expect(light.state.aidLasts).toBe(sleepAid.state.minutes)
  },
)

test('a light that waits to go on does so, also if it gets another brightness meanwhile', async () => {
  const { sleepAid } = await open()
  await soon(sleepAid.begin())
  await soon(sleepAid.set({ light: false }))
  // Commands sent up to here are skipped below, among them those that began the sleep aid.
  const { length } = light.sent
  // A late answer to the volume command keeps the following commands waiting.
  world.faults.set('rv22605Api.musicOperation', { late: 800 }, 1)
  sleepAid.set({ volume: 7 })
  // Not awaited, so the brightness arrives while switching on is still waiting.
  sleepAid.set({ light: true })
  await soon(sleepAid.set({ brightness: 40 }))
  // Takes the first command for the light after that point, which has to do both: switch it on and
  // carry the new brightness.
  const [sent] = light.sent.slice(length).filter(({ operation }) => operation === 'ligthSwitchOpertaion')
  // 2 would only dim a light that is on.
  expect(sent.record).toMatchObject({ operation: 1, brightness: 40 })
})

test('if the app is closed during the preview of an alarm, its next start ends the preview', async () => {
  const { alarms } = await open()
  await soon(alarms.preview?.(alarms.newAlarm()) as Promise<Outcome>)
  expect([light.state.previews, light.state.plays]).toEqual([true, true])
  // The preview wasn't ended before the restart, so the new app has to notice it in the light.
  const later = await open()
  // Checks the light itself and also both states that the new app shows.
  expect([light.state.plays, later.light.state.lit, later.alarms.previewing]).toEqual([false, false, false])
})

test('the key on top snoozes an alarm twice, and then ends it', async () => {
  const { alarms } = await open()
  await soon(alarms.save({ ...alarms.newAlarm(), hour: 7 }))
  light.carry(false)
  // One minute past 7:00, so that the alarm is already ringing.
  await pass(11 * MS_PER_HOUR + 60_000)
  for (let tap = 0; tap < 2; tap++) {
    expect([light.state.plays, light.state.scent]).toEqual([true, 2])
    light.pressKey()
    expect(light.state.plays).toBe(false)
    // Half a minute more than the five minutes of a snooze in a new alarm.
    await pass(5.5 * 60_000)
  }
  // It rings for the third time, after both snoozes.
  expect(light.state.plays).toBe(true)
  light.pressKey()
  // Much longer than a snooze, so another one would have shown itself.
  await pass(MS_PER_HOUR)
  expect(light.state.plays).toBe(false)
})

test('a new light, and one that was reset by hand, also play their music while the server is silent', async () => {
  world.dialect.terse = true
  // Without the server's music the app has to fall back on the track that it remembers.
  world.faults.set('/pro/config/music', { silent: true })
  // The second round follows `light.reset()`, which bypasses the app's own `reset` and its
  // clean-up.
  for (const _ of ['new', 'reset']) {
    const { sleepAid } = await open()
    expect(await soon(sleepAid.begin(), 10_000)).toBe('done')
    expect(light.state).toMatchObject({ shines: 'sleepAid', plays: true })
    light.reset()
    await pass(1000)
  }
})

test('the rate of the scent that another phone has chosen stays when the page is left', async () => {
  const { sleepAid, aroma } = await open()
  await soon(sleepAid.begin())
  // Set in the light directly, so this app learns of it from the report below and not from a
  // command of its own.
  light.state.scent = 3
  light.changed()
  await pass(1000)
  // Leaving must not write back the moderate rate with which this app began.
  sleepAid.leave?.()
  await pass(1000)
  // `evening` is what the light has stored for the sleep aid; it must have the other phone's rate
  // as well.
  expect([aroma.state, light.state.evening.scent]).toEqual([{ on: true, rate: 'fast' }, 3])
})

test('a light that was lost while its sleep aid was dimmed gets the next brightness', async () => {
  const { sleepAid } = await open()
  await soon(sleepAid.begin())
  // The light doesn't answer the first dimming, so that command is still open when the connection
  // breaks.
  world.faults.set('rv22605Api.ligthSwitchOpertaion', { silent: true }, 1)
  sleepAid.set({ brightness: 40 })
  await pass(500)
  light.radio.drop()
  // The open command must not block this one, which needs a new connection first.
  expect(await soon(sleepAid.set({ brightness: 55 }), 30_000)).toBe('done')
  expect(light.state).toMatchObject({ shines: 'sleepAid', brightness: 55 })
})

test('a new brightness for the sleep aid doesn’t switch off the light of the lamp or of its alarm', async () => {
  const { light: lamplight, sleepAid, alarms } = await open()
  await soon(lamplight.set({ lit: true }))
  // The lamp's own light is on here, not that of the sleep aid: it takes the brightness but stays
  // what it is.
  await soon(sleepAid.set({ brightness: 40 }))
  expect(light.state).toMatchObject({ shines: 'light', brightness: 40 })
  await soon(lamplight.set({ lit: false }))
  await soon(alarms.save({ ...alarms.newAlarm(), hour: 21 }))
  // It is 21:00 now, and the alarm rings.
  await pass(MS_PER_HOUR)
  await soon(sleepAid.set({ brightness: 30 }))
  expect(light.state).toMatchObject({ plays: true, brightness: 30 })
  // Which light is on doesn't matter here, as long as the alarm still has one.
  expect(light.state.shines).not.toBe('off')
})
