import { afterEach, expect, test, vi } from 'vitest'
import { openWorld, pass, signIn } from '../../tests/world'
import { nextReminderTimestamp, refreshReminder, saveReminder } from './sleepReminder'

afterEach(() => {
  vi.useRealTimers()
})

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

test('each evening has its notice, as long as the user returns to the app once a day', async () => {
  const world = openWorld('2024-03-08T20:00:00')
  await signIn(world)
  const planned = () => world.phone.notices.map(({ timestamp }) => new Date(timestamp * 1000).toString().slice(0, 21))
  refreshReminder()
  await pass(1000)
  const returnLater = async (hours: number) => {
    world.phone.background()
    await pass(hours * 3_600_000)
    world.phone.foreground()
    await pass(1000)
  }
  await returnLater(1)
  expect(planned()).toEqual(['Fri Mar 08 2024 21:55'])
  world.phone.change({ network: 0 })
  await returnLater(11)
  expect(planned()).toEqual(['Sat Mar 09 2024 21:55'])
})
