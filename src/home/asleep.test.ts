/*
 * Plays nights against simulated monitors, a simulated phone and a simulated server, and checks
 * that a recording survives what its user does with the phone. The tests open a world on an
 * evening, put a monitor to use, move the clock with pass and passHours, and then read the
 * monitor's state, the document or the number of requests. A collectingSince that stays the same
 * stands for a recording that was neither stopped nor started again. The order of the steps is the
 * scenario, as faults, taps and changes of the phone take effect at the moment that the clock has
 * reached.
 */
import { expect, test, vi } from 'vitest'
import type { Kind } from '../../sim/models'
import { openAfter, sleepOn, tap } from '../../tests/sleeper'
import { openWorld, pass, passHours } from '../../tests/world'
import { MS_PER_MINUTE } from '../platform/time/units'
import { go } from '../ui/navigation'
import { isSeen } from '../ui/presence'
import '../account/friends/FriendList.vue'
import '../app/TabShell.vue'
import './HomePage.vue'

// The page may be open, loaded or looked at while its user sleeps.

const UPLOAD = '/pro/data/history/uploadAuto'

test.each<Kind>(['R600', 'K650TVS2', 'W318T', 'KM350', 'W672M'])(
  'the %s goes on recording when the phone loads the page again at 3:00',
  async (kind) => {
    const world = openWorld('2024-03-08T22:30:00')
    const monitor = await openAfter(4.5, world, kind)
    const since = monitor.state.sides[0].collectingSince
    await pass(5 * MS_PER_MINUTE)
    // Without this check the test would also pass if the value were 0 before and after, which is a
    // monitor that records nothing.
    expect(since).toBeGreaterThan(0)
    expect(monitor.state.sides[0].collectingSince).toBe(since)
  },
)

test.each<Kind>(['K650TVS2', 'W318T'])(
  'the phone loads the page again in the background at 5:30, and the night on the %s ends when its user sees it',
  async (kind) => {
    const world = openWorld('2024-03-08T22:30:00')
    // Both signs of being looked at are switched off before the page loads. document.hidden is a
    // getter without a setter, so it takes a spy to change it.
    isSeen.value = false
    const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
    const monitor = await openAfter(7, world, kind)
    const { collectingSince: since } = monitor.state.sides[0]
    await passHours(1)
    expect(monitor.state.sides[0].collectingSince).toBe(since)
    // The real getter has to be back before the event, because listeners to visibilitychange read
    // document.hidden when it fires.
    hidden.mockRestore()
    document.dispatchEvent(new Event('visibilitychange'))
    await pass(MS_PER_MINUTE)
    // It doesn't matter whether the value was cleared or set anew: either way the recording from
    // 22:30 is over.
    expect(monitor.state.sides[0].collectingSince).not.toBe(since)
  },
)

test.each<Kind>(['K650TVS2', 'W318T'])(
  'the %s goes on recording when its user has looked at another screen at 2:00, and the network is back hours later',
  async (kind) => {
    const world = openWorld('2024-03-08T22:30:00')
    const monitor = await sleepOn(world, kind)
    monitor.move('asleep')
    await go('/index')
    await passHours(3.5)
    world.phone.change({ network: 0 })
    await go('/FriendList')
    await go('/index')
    // Taken after the return at 2:00, so the comparison covers the rest of the night: the network
    // is back at 4:00, the phone goes to the background at 5:00 and comes back at 6:00.
    const since = monitor.state.sides[0].collectingSince
    await passHours(2)
    world.phone.change({ network: 2 })
    await passHours(1)
    world.phone.background()
    await passHours(1)
    world.phone.foreground()
    await pass(5 * MS_PER_MINUTE)
    expect(monitor.state.sides[0].collectingSince).toBe(since)
  },
)

test.each<Kind>(['K650TVS2', 'W318T'])(
  'the %s goes on recording when its user has looked at another screen at 4:50, and at their phone at 5:04',
  async (kind) => {
    const world = openWorld('2024-03-08T22:50:00')
    const monitor = await sleepOn(world, kind)
    monitor.move('asleep')
    // 22:50 and 6 hours give 4:50, and the 14 minutes in the background below lead to 5:04.
    await passHours(6)
    await go('/index')
    const since = monitor.state.sides[0].collectingSince
    world.phone.background()
    await pass(14 * MS_PER_MINUTE)
    world.phone.foreground()
    await pass(MS_PER_MINUTE)
    expect(monitor.state.sides[0].collectingSince).toBe(since)
  },
)

test('who looks at their phone twice in the night isn’t asked whether it is over', async () => {
  const world = openWorld('2024-03-08T22:30:00')
  const mattress = await sleepOn(world, 'R600')
  mattress.move('asleep')
  // 2.8 hours are 2:48, so the first look ends at 2:49 and the second begins at 3:03 after the
  // start. The three hours that the question speaks of pass while the phone is in the background.
  await passHours(2.8)
  await go('/index')
  await pass(MS_PER_MINUTE)
  world.phone.background()
  await pass(14 * MS_PER_MINUTE)
  world.phone.foreground()
  await pass(MS_PER_MINUTE)
  expect(document.querySelector('[role=dialog]')).toBeNull()
})

test('who has got up at 4:30 is asked whether the night is over, also if the server answers minutes later', async () => {
  const world = openWorld('2024-03-08T22:30:00')
  await openAfter(6, world, 'R600', { refuse: 500 })
  // The server refuses for two minutes after the page has opened, and the question must be there
  // one minute after the fault is gone.
  await pass(2 * MS_PER_MINUTE)
  world.faults.clear()
  await pass(MS_PER_MINUTE)
  expect(document.querySelector('[role=dialog]')?.textContent).toContain('more than three hours')
})

test('who comes back and taps “Sync” at once isn’t asked whether the night is over', async () => {
  const world = openWorld('2024-03-08T22:30:00')
  const mattress = await sleepOn(world, 'R600')
  mattress.move('asleep')
  await go('/index')
  await passHours(8)
  world.phone.background()
  await pass(MS_PER_MINUTE)
  // The list takes 2 seconds and the tap comes after 1, so the user acts while the answer is still
  // on its way. When it arrives, no question may appear beside the sync that is already running.
  world.faults.set('/pro/account/device/info', { late: 2000 })
  world.phone.foreground()
  await pass(1000)
  tap('Sync')
  await pass(2000)
  expect(document.querySelector('[role=dialog]')).toBeNull()
  await pass(MS_PER_MINUTE)
  expect(document.body.textContent).toContain('Sleep Period22:30')
})

test.each<Kind>(['W318T', 'KM350', 'W672M'])(
  'a %s that has ended its night in front of the open page gives it without a tap',
  async (kind) => {
    const world = openWorld('2024-03-08T22:30:00')
    const pillow = await sleepOn(world, kind)
    pillow.move('asleep')
    await go('/index')
    await passHours(8)
    pillow.move('away')
    await passHours(0.75)
    // The text stops after the tens of the minutes, so a start from 22:30 to 22:39 fits.
    expect(document.body.textContent).toContain('Sleep Period22:3')
  },
)

test('a message from the evening that there is no report goes when the night has come', async () => {
  const world = openWorld('2024-03-08T22:30:00')
  const pillow = await sleepOn(world, 'W318T')
  await go('/index')
  await pass(MS_PER_MINUTE)
  pillow.move('asleep')
  // Three minutes of sleep give no valid report, so this tap brings up the message that must be
  // gone in the morning.
  await pass(3 * MS_PER_MINUTE)
  tap('Sync')
  await pass(MS_PER_MINUTE)
  expect(document.body.textContent).toContain('No valid sleep report')
  await passHours(8)
  pillow.move('away')
  await passHours(0.75)
  expect(document.body.textContent).toContain('Sleep Period')
  expect(document.body.textContent).not.toContain('No valid sleep report')
})

test('while the server refuses a night, the page tries and says so only once, until its user is back', async () => {
  const world = openWorld('2024-03-08T22:30:00')
  const pillow = await sleepOn(world, 'W318T')
  pillow.move('asleep')
  await go('/index')
  await passHours(8)
  world.faults.set(UPLOAD, { refuse: 500 })
  pillow.move('away')
  await passHours(4)
  // In four hours in front of the user there is one upload and one dialog. The next try needs a
  // return from the background, as below.
  expect(world.faults.messages.get(UPLOAD)?.times).toBe(1)
  expect(document.querySelectorAll('[role=dialog]')).toHaveLength(1)
  world.faults.clear()
  world.phone.background()
  await pass(MS_PER_MINUTE)
  world.phone.foreground()
  await pass(MS_PER_MINUTE)
  expect(document.body.textContent).toContain('Sleep Period22:3')
  expect(document.body.textContent).not.toContain('Failed to synchronize')
})

test('the alert that a pillow can’t be reached goes when the next try has brought its night', async () => {
  const world = openWorld('2024-03-08T22:30:00')
  const pillow = await sleepOn(world, 'W318T')
  await go('/index')
  world.phone.background()
  pillow.move('asleep')
  await passHours(8)
  pillow.move('away')
  await passHours(0.5)
  // The fault holds for one call, so the first visit fails and the second one succeeds.
  world.faults.set('w318tBleApi.downloadNewPillowHistoryData', { refuse: 3 }, 1)
  const alerts = []
  for (let visit = 0; visit < 2; visit++) {
    world.phone.foreground()
    await pass(MS_PER_MINUTE / 2)
    world.phone.background()
    // Read after each visit, so the second value also shows whether the alert of the first visit
    // was left standing. Without a dialog it is undefined.
    alerts.push(document.querySelector('[role=dialog] h2')?.textContent)
  }
  expect(document.body.textContent).toContain('Sleep Period22:3')
  expect(alerts).toEqual(['Connection failed', undefined])
})
