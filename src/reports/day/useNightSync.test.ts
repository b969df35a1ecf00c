/*
 * Runs the night sync in a simulated world of monitors, server and phone, and checks what the user
 * gets to see. The setup opens the app with its devices. `syncNight` or `syncBed` then makes one
 * of them the monitor of the scene, lets hours of sleep pass and starts a sync inside the effect
 * scope. The outcome is read from the calls of the `load` stub, the message or dialog, and the
 * state of the monitor and the server.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type EffectScope, effectScope } from 'vue'
import type { Fault } from '../../../sim/faults'
import type { Kind } from '../../../sim/models'
import type { World } from '../../../sim/world'
import { arrivalsOf, deviceOf, give, openApp, twinOf } from '../../../tests/nearby'
import { openWorld, pass, soon } from '../../../tests/world'
import type { Moment } from '../../platform/time/moment'
import { MS_PER_HOUR } from '../../platform/time/units'

const SHORT = 'Unable to Analyze; Sleep Less Than'

let world: World
let scope: EffectScope

beforeEach(async () => {
  scope = effectScope()
  world = openWorld('2024-03-08T22:10:00')
  const root = await openApp(world)
  await (await import('../../i18n')).loadTexts('en-us')
  root.deviceList = (['W540A', 'TULME', 'TULME2T', 'K650T2', 'KM350', 'R600'] as const).map(deviceOf)
  give(world, root.deviceList)
  await (await import('../../devices/capabilities/controlsOf')).loadFamilies(root.deviceList)
  await soon((await import('../../devices/history/reportMark')).getLastReportSummery())
})
afterEach(() => scope.stop())

/** Opens the report with a sync of this monitor, and returns the message. */
async function syncNight(kind: Kind, hours: number, isInTime?: Moment) {
  const { roleEntry, storeScene } = await import('../../devices/scene/roles')
  storeScene({ sceneBase: { sceneId: 100, devices: [roleEntry(deviceOf(kind), 'monitor')] } })
  twinOf(world, deviceOf(kind)).move('asleep')
  await pass(hours * MS_PER_HOUR)
  // The stub gives no report, so `show` has no night whose age it could complain about, and a
  // message can only come from the sync itself.
  const load = vi.fn(async () => undefined)
  const { useNightSync } = await import('./useNightSync')
  const page = scope.run(() => useNightSync(load)) as ReturnType<typeof useNightSync>
  page.sync(0, isInTime)
  // A minute is longer than the 45 seconds that a monitor for one user may take, so the sync has
  // to be over by then.
  await pass(60_000)
  expect(page.syncing.value).toBe(false)
  const { text, link } = page.problem.value ?? {}
  return { shows: load.mock.calls.length, says: text ?? link }
}

test.each<Kind>(['W540A', 'TULME', 'TULME2T', 'K650T2'])('the last night of a %s is synced and shown', async (kind) => {
  expect(await syncNight(kind, 5)).toEqual({ shows: 1, says: undefined })
  expect(arrivalsOf(world, deviceOf(kind))).toEqual([1])
})

// The columns are a title, the kind, the hours, the call that fails, its fault and a part of the
// message. 0.1 hours are 6 minutes, below the limit of 10, and 2 hours are below the limit of 3.
test.each<[string, Kind, number, string, Fault | undefined, string]>([
  ['too short', 'W540A', 0.1, '', undefined, `${SHORT} 10 Minutes`],
  ['too short', 'TULME', 2, '', undefined, `${SHORT} 3 Hours`],
  ['away', 'W540A', 5, 'w540aBleApi.connectDevice', { refuse: -1 }, 'Is Not Connected'],
  ['unwilling', 'TULME2T', 5, 'g730tBleApi.changeMonitorState', { refuse: -1 }, 'Unable to Create Report'],
])('%s: a %s after %s hours', async (_, kind, hours, name, fault, reason) => {
  // The fault has to be in place before the sync starts, or the call would go through.
  if (fault) world.faults.set(name, fault)
  const { shows, says } = await syncNight(kind, hours)
  expect([shows, says]).toEqual([0, expect.stringContaining(reason)])
})

test.each<Kind>(['W540A', 'R600'])('the night of a %s that somebody else has now goes on', async (kind) => {
  world.server.devices.bind(1005, { ...deviceOf(kind), macAddr: '', deviceVersion: '1.0' })
  const { shows, says } = await syncNight(kind, 5)
  expect([shows, says]).toEqual([0, expect.stringContaining('Is Not Connected')])
  // The user fell asleep 5 hours ago. A start more than 4 hours back shows that the failed sync
  // hasn't ended or restarted the recording.
  expect(twinOf(world, deviceOf(kind)).state.sides[0].collectingSince).toBeLessThan(Date.now() - 4 * MS_PER_HOUR)
  expect(world.server.nights.arrivals).toEqual([])
})

// `sync` returns early for a monitor with `waitingNights`, before it sets `syncing` or asks for a
// night. So there is neither a call of `load` nor a message.
test('a pillow that lists its waiting nights is synced on the home page', async () => {
  expect(await syncNight('KM350', 5)).toEqual({ shows: 0, says: undefined })
  expect(twinOf(world, deviceOf('KM350')).sent).toEqual([])
})

/** Opens the report with a sync of the mattress. Returns how often a new night was shown. */
async function syncBed() {
  const bed = { deviceId: '38000001', deviceType: 38, deviceName: 'R600000000038' }
  const { useRoot } = await import('../../store/root')
  useRoot().deviceList = [bed]
  await (await import('../../devices/capabilities/controlsOf')).loadFamilies([bed])
  const { roleEntry, storeScene } = await import('../../devices/scene/roles')
  storeScene({ sceneBase: { sceneId: 100, devices: [roleEntry(bed, 'monitor')] } })
  const monitor = twinOf(world, bed)
  monitor.move('asleep')
  await pass(5 * MS_PER_HOUR)
  const load = vi.fn(async () => undefined)
  const { useNightSync } = await import('./useNightSync')
  scope.run(() => useNightSync(load))?.sync(0)
  await pass(2000)
  return { monitor, shown: () => load.mock.calls.length }
}

test('a report that doesn’t come in time is no failure, and is shown when it comes', async () => {
  const { monitor, shown } = await syncBed()
  monitor.pullPlug()
  await pass(35_000)
  // Reads the heading of an open dialog, and gives undefined when there is none.
  const question = () => document.querySelector('[role=dialog] h2')?.textContent
  // Until then the newest one is shown.
  expect([question(), shown()]).toEqual([undefined, 1])
  // With power again the bed can deliver its night. `shown` counts from the start of the sync, so
  // 2 means one more call than before.
  monitor.plugIn()
  await pass(60_000)
  expect([question(), shown()]).toEqual([undefined, 2])
})

test('a network that is lost during the sync is reported at once, and the night is shown when it is back', async () => {
  const { followNetwork } = await import('../../store/followPhone')
  followNetwork()
  const { shown } = await syncBed()
  world.phone.change({ network: 0 })
  await pass(1000)
  expect(document.querySelector('.qv-toast')?.textContent).toBe('No Network Connection')
  await pass(MS_PER_HOUR)
  world.phone.change({ network: 2 })
  await pass(60_000)
  // The count covers the whole time since the sync began, so 1 means that the night was shown
  // once, however long the network was away.
  expect(shown()).toBe(1)
})

// The check for being in time says no from the beginning. The sync then ends without a message or
// an arrival, though the monitor had five hours of sleep.
test.each<Kind>(['W540A', 'R600'])('after a sync that came too late a %s isn’t called away', async (kind) => {
  expect(await syncNight(kind, 5, () => false)).toEqual({ shows: 0, says: undefined })
  expect(world.server.nights.arrivals).toEqual([])
})
