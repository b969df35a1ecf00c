/*
 * Drives the mounted week and month view in a simulated world with its own clock, network and
 * server faults. Each test opens a world at a given local time, signs in, mounts the view, and
 * then taps buttons by label or lets time pass. All tests share `world`, so it must be set before
 * `openView` reads it. Results are read from the real document, mostly from the title in the date
 * bar.
 */
import { mount } from '@vue/test-utils'
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import type { World } from '../../../sim/world'
import { openWorld, pass, signIn } from '../../../tests/world'
import { loadTexts } from '../../i18n'
import { followNetwork } from '../../store/followPhone'
import PeriodView from './PeriodView.vue'

const ANNA = 1001
let world: World

beforeAll(() => loadTexts('en-us'))
// The first minutes of a local day still belong to the previous day in UTC, for example 00:30 on
// October 27 is 23:30 on the 26th. A fixed zone makes these cases the same on every machine.
beforeEach(() => vi.stubEnv('TZ', 'Europe/Berlin'))
afterEach(() => vi.unstubAllEnvs())

/** Opens Anna's newest week or month. */
async function open(name: 'week' | 'month', now: string) {
  world = openWorld(now)
  await openView(name)
}

/**
 * Separate from `open`, so that a test can change the network of a new world before the view loads
 * anything.
 */
async function openView(name: 'week' | 'month') {
  await signIn(world, ANNA)
  mount(PeriodView, { props: { name, userId: String(ANNA) }, attachTo: document.body })
  await pass(1000)
}

const title = () => document.querySelector('.date-bar h2')?.textContent

/** Taps a button by its label. */
async function tap(name: string) {
  // The cast hides a possible `null`: with an unknown label the click throws, and the test stops
  // here.
  const button = document.querySelector(`[aria-label="${name}"]`) as HTMLElement
  button.click()
  await pass(1000)
  return title()
}

test.each([
  // The first minutes of a Monday after the end of summer time, of a month, and of a year.
  ['week', '2025-10-27T00:30', 'Last Week', 'Oct.13 - Oct.19,2025'],
  ['week', '2026-01-01T00:30', 'Last Week', 'Dec.15 - Dec.21,2025'],
  ['month', '2025-04-01T00:30', 'Last Month', 'Feb.2025'],
  ['month', '2026-01-01T00:30', 'Last Month', 'Nov.2025'],
] as const)('the %s at %s', async (name, now, newest, before) => {
  await open(name, now)
  // `slice(5)` cuts off "Last ", so "Last Week" gives "Next Week" and "Previous Week".
  const [next, previous] = [`Next ${newest.slice(5)}`, `Previous ${newest.slice(5)}`]
  expect(title()).toBe(newest)
  expect(await tap(next)).toMatch(/^This/)
  expect(await tap(previous)).toBe(newest)
  expect(await tap(previous)).toBe(before)
})

test('from Monday on the last week is another one, also on a page that stayed open', async () => {
  // In milliseconds. Eight hours after Sunday 23:00 it is Monday 07:00, so the last week moves
  // from June 2 to June 9, and the one before it begins on June 2.
  const NIGHT = 8 * 3_600_000
  const first = 'Jun.02 - Jun.08,2025'
  await open('week', '2025-06-15T23:00')
  expect(title()).toBe('Last Week')
  await pass(NIGHT)
  expect(title()).toBe('Last Week')
  expect(await tap('Previous Week')).toBe(first)
  // A week that the user has chosen stays.
  await pass(7 * 3 * NIGHT)
  // 21 times eight hours are seven days, so another Monday has passed by now.
  expect(title()).toBe(first)
})

test.each([
  ['week', 'Week', '2025-06-15T20:00'],
  ['month', 'Month', '2025-05-31T20:00'],
] as const)(
  'the current %s is shown as soon as it is over, also on a page that stayed open',
  async (name, word, now) => {
    await open(name, now)
    expect(await tap(`Next ${word}`)).toBe(`This ${word}`)
    await pass(8 * 3_600_000)
    expect(title()).toBe(`Last ${word}`)
    // The title alone would not show that the report of the finished period has arrived.
    expect(document.querySelector('.period-score')).not.toBeNull()
  },
)

test('a week that was opened without a network appears when the network is back', async () => {
  world = openWorld('2025-06-11T08:00')
  followNetwork()
  world.phone.change({ network: 0 })
  await openView('week')
  expect(document.body.textContent).toContain('No Network Connection')
  await pass(3_600_000)
  world.phone.change({ network: 2 })
  await pass(1000)
  expect(title()).toBe('Last Week')
})

test('without an answer on Monday the shown week is no longer called the last one', async () => {
  await open('week', '2025-06-15T23:00')
  // Set after opening, so the first report is there and only the later request fails.
  world.faults.set('/pro/data/history/h5/weekMonth', { refuse: 500 })
  await pass(8 * 3_600_000)
  expect(title()).toBe('Jun.02 - Jun.08,2025')
})

test('January also has the week that began in December', async () => {
  await open('week', '2026-01-14T08:00')
  await tap('Select Your Reports')
  const [december] = document.querySelectorAll<HTMLElement>('.weeks button')
  december.click()
  await pass(1000)
  expect(title()).toBe('Dec.29 - Jan.04,2026')
})

test('without a report the user can still go back', async () => {
  await open('week', '2025-06-11T08:00')
  world.faults.set('/pro/data/history/h5/weekMonth', { lacks: 'lists' }, 1)
  expect(await tap('Previous Week')).toBe('This Week')
  expect(await tap('Previous Week')).toBe('Last Week')
})

test('a calendar that can’t be loaded says so, and can try again', async () => {
  await open('month', '2025-06-11T08:00')
  world.faults.set('/pro/data/history/h5/cal4WeekMonth', { silent: true }, 1)
  await tap('Select Your Reports')
  const calendar = document.querySelector('[role=dialog]') as HTMLElement
  // The tap has let just one second pass, in which the calendar is still waiting.
  expect(calendar.textContent).not.toContain('Retry')
  await pass(15_000)
  expect(calendar.textContent).toContain('Retry')
})
