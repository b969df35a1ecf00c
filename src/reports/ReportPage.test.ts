/*
 * Runs the report page within the app, in a simulated world with its own clock, server and
 * mattress. Each test starts at 22:10 with a signed-in user whose only device is a bed with the
 * monitor role. A night is made by moving the bed's twin and letting hours pass. Then the page is
 * opened by its route, and its text is read after some more simulated time.
 */
import { beforeEach, expect, test } from 'vitest'
import type { World } from '../../sim/world'
import { openScreens, router } from '../../tests/app'
import { deviceOf, twinOf } from '../../tests/nearby'
import { openWorld, pass, passHours, signIn } from '../../tests/world'
import { roleEntry, storeScene } from '../devices/scene/roles'
import { go } from '../ui/navigation'
import './ReportPage.vue'
import './period/PeriodView.vue'

const bed = deviceOf('R600')
let world: World

beforeEach(async () => {
  world = openWorld('2024-03-08T22:10:00')
  const root = await signIn(world)
  root.deviceList = [bed]
  storeScene({ sceneBase: { sceneId: 100, devices: [roleEntry(bed, 'monitor')] } })
  await openScreens()
})

/**
 * A name without a tab is silently skipped, so after a renaming the case with tabs could pass
 * without having left the day.
 */
async function tap(name: string) {
  const tabs = [...document.querySelectorAll<HTMLElement>('.report-tabs button')]
  tabs.find(({ textContent }) => textContent?.trim() === name)?.click()
  await pass(1000)
}
const date = () => document.querySelector('.date-bar h2')?.textContent

// Each inner list is spread into arguments, so the empty one runs the test without a tap.
test.each([[], ['Week', 'Day']])(
  'last night is shown after its sync, also if its user has looked at the week meanwhile',
  async (...tabs) => {
    twinOf(world, bed).move('asleep')
    await passHours(8)
    await go('/report', { userId: 1001, reportType: 'day', currentSide: 0, syncReport: true })
    await pass(1000)
    for (const tab of tabs) await tap(tab)
    await pass(60_000)
    expect(date()).toBe('Yesterday')
  },
)

test.each([2, 600])(
  'a night that the mattress has ended by itself %i seconds ago is shown, and not called missing',
  async (seconds) => {
    const mattress = twinOf(world, bed)
    mattress.move('asleep')
    await passHours(8)
    mattress.move('away')
    // The night counts as ended 20 minutes after the user has left. With 2 that makes 1,202,000
    // ms, and an end 2 seconds ago.
    await pass(20 * 60_000 + seconds * 1000)
    await go('/report', { userId: 1001, reportType: 'day', currentSide: 0, syncReport: true })
    await pass(1000)
    // Asked after one second, since a message that disappears within the next minute would go
    // unnoticed later.
    expect(document.body.textContent).not.toContain('No new report yet')
    await pass(60_000)
    expect(date()).toBe('Yesterday')
  },
)

test('a night that comes after its mattress was out of reach is shown, and the mattress no longer called away', async () => {
  const mattress = twinOf(world, bed)
  mattress.move('asleep')
  await passHours(8)
  mattress.pullPlug()
  await go('/report', { userId: 1001, reportType: 'day', currentSide: 0, syncReport: true })
  await pass(60_000)
  expect(document.body.textContent).toContain('Is Not Connected')
  mattress.plugIn()
  await pass(60_000)
  expect(date()).toBe('Yesterday')
  expect(document.body.textContent).not.toContain('Is Not Connected')
})

test('a user who comes back to the report doesn’t end the next recording', async () => {
  const mattress = twinOf(world, bed)
  mattress.move('asleep')
  await passHours(8)
  await go('/report', { userId: 1001, reportType: 'day', currentSide: 0, syncReport: true })
  await pass(60_000)
  await go('/start')
  await pass(15 * 60_000)
  router.back()
  await pass(60_000)
  expect(date()).toBe('Yesterday')
  // The first visit accounts for the one command. The twin is still asleep afterwards, so a second
  // one would cut off the recording of that time.
  expect(mattress.sent.filter(({ operation }) => operation === 'stopCollect')).toHaveLength(1)
})

test('both charts explain what a tap shows when the first apnea card is opened, until the next tap', async () => {
  twinOf(world, bed).move('asleep')
  await passHours(8)
  await go('/report', { userId: 1001, reportType: 'day', currentSide: 0, syncReport: true })
  await pass(60_000)
  const hints = () => document.querySelectorAll('.tap-hint').length
  const card = document.querySelector<HTMLElement>('[aria-label^=Apnea]')
  const before = hints()
  card?.click()
  await pass(100)
  const opened = hints()
  // Two taps, so that the last count also covers a card that is tapped again after the hints have
  // gone.
  card?.click()
  card?.click()
  await pass(100)
  expect([before, opened, hints()]).toEqual([0, 2, 0])
})

test.each([
  ['the name from the list of friends', 'chloe@example.com', 'XXXoe@example.com’s report'],
  ['no name if none is known', '', 'Daily Report'],
])('a friend without a nickname is titled with %s', async (_, email, title) => {
  // The spread makes a copy, so the record itself keeps its nickname.
  const friend = { ...world.server.friends.record(1004), nickname: '', email }
  await go('/report', { userId: 1004, friend, reportType: 'day' })
  await pass(1000)
  expect(document.querySelector('h1')?.textContent).toBe(title)
})
