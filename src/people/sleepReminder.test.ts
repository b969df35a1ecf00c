/*
 * Runs the bedtime reminder against a simulated server and phone, and compares the notices that
 * the phone ends up with. Most tests sign in, load or save a bedtime, let fake time pass, and send
 * the app to the background or back, which is when an outdated notice is replaced. The expected
 * 21:55 is a bedtime of 22:00 less the 300 seconds of `NOTICE_AHEAD`.
 */
import { afterEach, expect, test, vi } from 'vitest'
import type { World } from '../../sim/world'
import { openWorld, pass, signIn } from '../../tests/world'
import { nextReminderTimestamp, refreshReminder, saveReminder, startReminder, stopReminder } from './sleepReminder'

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllEnvs()
})

// `setHours` leaves the seconds alone, so 21:59:40 gives 22:00:40. 22:00:30 gives itself, since
// only an earlier moment moves to the next day.
test.each([
  ['2024-03-08T21:00:00', '2024-03-08T22:00:00'],
  ['2024-03-08T21:59:40', '2024-03-08T22:00:40'],
  ['2024-03-08T22:00:30', '2024-03-08T22:00:30'],
  ['2024-03-08T22:01:00', '2024-03-09T22:00:00'],
  // The clocks change in the night.
  ['2024-03-30T22:01:00', '2024-03-31T22:00:00'],
])('at %s the next reminder for ten o’clock is due at %s', (now, next) => {
  vi.useFakeTimers({ now: new Date(now) })
  expect(nextReminderTimestamp(22, 0)).toBe(new Date(next).getTime() / 1000)
})

// `saveReminder` raises `changes` while the load still waits, so `load` drops its late answer.
// 23:15 less five minutes is 23:10.
test('an older answer of the server doesn’t overwrite a bedtime that was just set', async () => {
  const world = openWorld('2024-03-08T20:00:00')
  const store = await signIn(world)
  world.faults.set('/pro/account/sleep/remind', { late: 3000 })
  refreshReminder()
  saveReminder(true, { hour: 23, minute: 15 })
  await pass(5000)
  expect(store.sleepReminder).toMatchObject({ flag: 1, hour: 23, minute: 15 })
  expect(world.phone.notices.map(({ timestamp }) => timestamp)).toEqual([Date.parse('2024-03-08T23:10:00') / 1000])
})

/** When the notices are planned, as the phone's clock shows it. */
const planned = ({ phone }: World) =>
  phone.notices.map(({ timestamp }) => new Date(timestamp * 1000).toString().slice(0, 21))

test('each evening has its notice, as long as the user returns to the app once a day', async () => {
  const world = openWorld('2024-03-08T20:00:00')
  await signIn(world)
  refreshReminder()
  await pass(1000)
  const returnLater = async (hours: number) => {
    world.phone.background()
    await pass(hours * 3_600_000)
    world.phone.foreground()
    await pass(1000)
  }
  await returnLater(1)
  expect(planned(world)).toEqual(['Fri Mar 08 2024 21:55'])
  // Without a network the new notice has to come from the bedtime in the store.
  world.phone.change({ network: 0 })
  await returnLater(11)
  expect(planned(world)).toEqual(['Sat Mar 09 2024 21:55'])
})

// At 21:56 the bedtime is still ahead, but its notice has passed. The search therefore starts five
// minutes later, at 22:01, and finds the next evening.
test.each(['21:56', '22:30'])('a user who leaves the app at %s gets the next evening’s notice', async (time) => {
  const world = openWorld('2024-03-08T21:00:00')
  await signIn(world)
  refreshReminder()
  await pass(Date.parse(`2024-03-08T${time}`) - Date.now())
  expect(planned(world)).toEqual(['Fri Mar 08 2024 21:55'])
  world.phone.background()
  expect(planned(world)).toEqual(['Sat Mar 09 2024 21:55'])
})

test('after a flight the notice comes at the bedtime of the new time zone', async () => {
  const world = openWorld('2024-03-08T12:00:00')
  await signIn(world)
  refreshReminder()
  await pass(1000)
  world.phone.background()
  vi.stubEnv('TZ', 'America/New_York')
  // The old moment no longer reads 22:00 on the phone's clock, so the handler plans anew at once,
  // without waiting for the server.
  world.phone.foreground()
  expect(planned(world)).toEqual(['Fri Mar 08 2024 21:55'])
})

test('a bedtime that can’t be loaded after the log-in is loaded later, until the user logs out', async () => {
  const world = openWorld('2024-03-08T20:00:00')
  await signIn(world)
  world.faults.set('/pro/account/sleep/remind', { refuse: 500 }, 1)
  startReminder()
  await pass(1000)
  expect(planned(world)).toEqual([])
  await pass(20_000)
  expect(planned(world)).toEqual(['Fri Mar 08 2024 21:55'])
  const requests = world.phone.frames.length
  await pass(3_600_000)
  expect(world.phone.frames).toHaveLength(requests)
  world.faults.set('/pro/account/sleep/remind', { refuse: 500 })
  startReminder()
  await pass(1000)
  // The server answers again after this, so a retry that outlived the log-out would plan a notice.
  stopReminder()
  world.faults.clear()
  await pass(3_600_000)
  expect(planned(world)).toEqual([])
})
