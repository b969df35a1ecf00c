/*
 * Drives the home page's report composables against a simulated server and simulated monitors, and
 * checks which message the user ends up with. Before each test the modules are reset, a world is
 * opened and Anna is logged in. openHome() then connects a device, runs the composables in an
 * effect scope and puts the sleeper to bed. A test lets hours pass, disturbs a request or the
 * device, and calls sync(), which waits until the sync has ended and returns the alert, the
 * problem or the toast.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type EffectScope, effectScope } from 'vue'
import type { Fault } from '../../../sim/faults'
import type { World } from '../../../sim/world'
import { openWorld, pass, signIn } from '../../../tests/world'
import { MS_PER_HOUR, MS_PER_MINUTE } from '../../platform/time/units'

const ANNA = 1001
const BEN = 1002
const CHLOE = 1004

const mattress = { deviceId: '38000001', deviceType: 38, deviceName: 'R600000000038', leftRight: 0 }
const pad = { deviceId: '89000001', deviceType: 20489, deviceName: 'KTV3000000089' }

let world: World
let root: ReturnType<typeof import('../../store/root').useRoot>
let scope: EffectScope

const find = ({ deviceName }: typeof pad) => world.devices.find(deviceName)
const newestNight = (userId: number) => world.server.nights.of(userId).at(-1)?.startTime
const toast = () => document.querySelector('.qv-toast')?.textContent

/** The home page's composables for reports, without the page itself. */
async function openHome(device: typeof pad = mattress) {
  // Imported here and not at the top, because the modules are reset before each test. A static
  // import would keep a store other than the one that Anna is logged in to.
  const { controlsOf, loadFamilies } = await import('../../devices/capabilities/controlsOf')
  await loadFamilies([device])
  controlsOf(device)?.link.connect()
  const { useBedSides } = await import('../monitor/useBedSides')
  const { useLatestReports } = await import('./useLatestReports')
  const { useReportSync } = await import('./useReportSync')
  scope = effectScope()
  const home = scope.run(() => {
    const sides = useBedSides(device)
    const reports = useLatestReports(device, sides)
    return { sides, ...reports, ...useReportSync(device, controlsOf(device)?.monitor, sides, reports) }
  })
  await pass(1000)
  // Sleep begins only after the first reports had a second to load. The time that a test lets pass
  // next is therefore the length of the night: 8 hours give 480 recorded minutes.
  find(device).move('asleep')
  return home as NonNullable<typeof home>
}
type Home = Awaited<ReturnType<typeof openHome>>

const untilToast = async () => {
  // Gives up after an hour without an error, so the caller has to check what is shown.
  for (let second = 0; second < 3600 && !toast(); second++) await pass(1000)
}

const closeAlert = () => document.querySelector<HTMLElement>('[role=dialog] footer button')?.click()
const alert = () => document.querySelector('[role=dialog] h2')?.textContent
/**
 * An open alert comes before a problem on the page, and that before a toast. An old alert would
 * therefore hide a new result.
 */
const reported = ({ problem }: Home) => alert() ?? problem.value?.text ?? toast()

/** The message that the user reads at the end. */
async function outcome(home: Home) {
  // Reads the message after 40 seconds even if the sync is still running.
  for (let second = 0; second < 40 && home.syncing.value; second++) await pass(1000)
  return reported(home)
}

function sync(home: Home) {
  // Not awaited, because the sync needs simulated time to go on, and only outcome() lets it pass.
  home.sync()
  return outcome(home)
}

function tryAgain(home: Home) {
  closeAlert()
  // outcome() returns at once when nothing is syncing, so the new try gets 10 milliseconds to
  // begin.
  return pass(10).then(() => outcome(home))
}

/** Anna has many nights on the mattress. The pad is new. */
beforeEach(async () => {
  vi.resetModules()
  world = openWorld('2024-03-08T22:30:00')
  root = await signIn(world)
  await (await import('../../i18n')).loadTexts('en-us')
  // The number of sleepers on the mattress. The test with an only sleeper sets it to 1.
  localStorage.setItem(`bed_count_${mattress.deviceId}`, '2')
  ;(await import('../../devices/history/reportMark')).getLastReportSummery()
})

afterEach(() => {
  scope.stop()
  document.body.innerHTML = ''
})

test.each([mattress, pad])('a night on the $deviceName is uploaded', async (device) => {
  const home = await openHome(device)
  await pass(8 * MS_PER_HOUR)
  expect(await sync(home)).toBe('Sync Successful!')
  const [night] = home.reports.value?.lastestDayReport ?? []
  expect(night).toMatchObject({ dataDate: '2024-03-08', summary: { recordCount: 480, deviceId: device.deviceId } })
})

test('a sync requests the report only once, also when the night is uploaded before the mattress answers', async () => {
  const home = await openHome()
  await pass(8 * MS_PER_HOUR)
  const questions = () => world.phone.frames.filter((frame) => JSON.stringify(frame).includes('getLastestDay')).length
  const before = questions()
  // The night is uploaded before this answer comes, so there are two occasions to ask for the
  // report. Even a minute after the sync only one question may have been sent.
  world.faults.set('r600TcpApi.stopCollect', { late: 15_000 }, 1)
  expect(await sync(home)).toBe('Sync Successful!')
  await pass(60_000)
  expect(questions() - before).toBe(1)
})

test('a night without an analysis is shown with its length, and not as new', async () => {
  // Without an analysis there is no start time, so the time span is left out and only the length
  // remains: 480 minutes are 8H0M.
  const half = { dataDate: '2024-03-08', summary: { recordCount: 480 } }
  const answer = { status: 0, data: { lastestDayReport: [half] } }
  world.faults.set('/pro/data/history/getLastestDayWeekMonth', { answer })
  const home = await openHome()
  const { reportFigures } = await import('./reportFigures')
  expect(home.reports.value?.lastestDayReport.map(reportFigures)).toEqual([[{ value: '8H0M', label: 'bedtime' }]])
  expect(home.isNew.value).toBe(false)
})

test('a report is marked as new until it was opened', async () => {
  const { markSeen } = await import('../../devices/history/seenReport')
  let home = await openHome()
  expect(home.isNew.value).toBe(false)
  await pass(8 * MS_PER_HOUR)
  await sync(home)
  // Each round opens the home page anew. In the first the night is still new, as syncing doesn't
  // count as reading; markSeen() then does what opening the report would do, and the second round
  // finds the mark.
  for (const isNew of [true, false]) {
    scope.stop()
    home = await openHome()
    expect(home.isNew.value).toBe(isNew)
    for (const night of home.reports.value?.lastestDayReport ?? []) markSeen(ANNA, night)
  }
})

test('a night that the monitor has uploaded by itself is shown, and doesn’t count for the next sync', async () => {
  // Keeps the pad from adding a night of its own.
  find(pad).pullPlug()
  const home = await openHome()
  await pass(8 * MS_PER_HOUR)
  // Getting up is enough here: the toast must come without a tap. The sync below then has to
  // compare with this night and not with the one before it.
  find(mattress).move('away')
  await untilToast()
  expect(home.isNew.value).toBe(true)
  expect(await sync(home)).toBe('No new report yet')
})

test('a night of ten minutes is too short, and the recording continues', async () => {
  const home = await openHome()
  await pass(9 * MS_PER_MINUTE)
  expect(await sync(home)).toBe('Unable to Analyze; Sleep Less Than 10 Minutes')
  // Ending the recording would cut the night in two, so the length must be checked before the
  // monitor is told to stop.
  expect(find(mattress).sent.map(({ operation }) => operation)).not.toContain('stopCollect')
})

test.each<[string, string, Fault, typeof pad, string]>([
  [
    'the mattress refuses to end the night',
    'r600TcpApi.stopCollect',
    { refuse: 5 },
    mattress,
    'Device Connection Failed',
  ],
  [
    'the monitor doesn’t answer',
    'k650TVSTcpApi.getDeviceCollectStatus',
    { refuse: 13 },
    pad,
    'Failed to synchronize the report.',
  ],
  [
    'the server doesn’t tell the newest report',
    '/pro/data/history/lastReport',
    { refuse: 1 },
    mattress,
    'Failed to synchronize the report.',
  ],
  [
    'the server doesn’t tell what is in it',
    '/pro/data/history/getLastestDayWeekMonth',
    { refuse: 1 },
    mattress,
    'Failed to synchronize the report.',
  ],
])('%s: the user reads it, and the next try succeeds', async (_, name, fault, device, question) => {
  const home = await openHome(device)
  await pass(8 * MS_PER_HOUR)
  // Stays in force until clear(), so the first try can't succeed by asking again.
  world.faults.set(name, fault)
  expect(await sync(home)).toBe(question)
  world.faults.clear()
  // reported() prefers an alert, so without this the second try would seem to fail like the first.
  closeAlert()
  expect(await sync(home)).toBe('Sync Successful!')
})

test('a night without usable data has no report, and its only sleeper soon reads that', async () => {
  localStorage.setItem(`bed_count_${mattress.deviceId}`, '1')
  // The mattress doesn't tell whose night it has uploaded.
  world.dialect.terse = true
  const home = await openHome()
  await pass(8 * MS_PER_HOUR)
  // The upload takes place but the server stores nothing, so no report can ever follow.
  vi.spyOn(world.server.nights, 'arrive').mockReturnValue()
  const tapped = Date.now()
  expect(await sync(home)).toBe('No Report')
  // A missing night is otherwise awaited for about 30 seconds. With only one sleeper the finished
  // upload must be theirs, so the answer can come sooner.
  expect(Date.now() - tapped).toBeLessThan(20_000)
})

test.each([mattress, pad])(
  'after getting up a second sync of the $deviceName finds nothing new, and in the evening not enough',
  async (device) => {
    const home = await openHome(device)
    await pass(8 * MS_PER_HOUR)
    expect(await sync(home)).toBe('Sync Successful!')
    await pass(2 * MS_PER_MINUTE)
    find(device).move('away')
    await pass(12 * MS_PER_MINUTE)
    expect(await sync(home)).toBe('No new report yet')
    // Now the user lies down again, but for five minutes only. That is below the limit of ten, so
    // the message is about the length and no longer about a missing new report.
    await pass(14 * MS_PER_HOUR)
    find(device).move('asleep')
    await pass(5 * MS_PER_MINUTE)
    expect(await sync(home)).toBe('Unable to Analyze; Sleep Less Than 10 Minutes')
  },
)

test('a sync ends when the user unlocks the phone, which has missed the end of the upload', async () => {
  // The end of the upload is never reported, so the sync is still running after 21 seconds. Only
  // the return to the app can end it.
  world.faults.set('r600TcpApi.registerHistoryUploadOverCallback', { silent: true })
  const home = await openHome()
  await pass(8 * MS_PER_HOUR)
  home.sync()
  await pass(1000)
  world.phone.background()
  await pass(20_000)
  expect(home.syncing.value).toBe(true)
  world.phone.foreground()
  await pass(2000)
  expect(reported(home)).toBe('Sync Successful!')
})

test('a failed sync is forgotten when the night has arrived while the phone was locked', async () => {
  const home = await openHome()
  await pass(8 * MS_PER_HOUR)
  world.faults.set('/pro/data/history/lastReport', { refuse: 1 })
  world.faults.set('/pro/data/history/getLastestDayWeekMonth', { refuse: 1 })
  // Together the three faults close each way to learn of the night. They are cleared while the
  // phone is locked, so the failure can only be replaced after the unlock.
  world.faults.set('r600TcpApi.registerHistoryUploadOverCallback', { silent: true })
  expect(await sync(home)).toBe('Failed to synchronize the report.')
  world.phone.background()
  world.faults.clear()
  await pass(MS_PER_MINUTE)
  world.phone.foreground()
  await pass(5000)
  expect([alert(), home.isNew.value]).toEqual([undefined, true])
})

test('a late night is still expected if another one arrives, and the mattress doesn’t tell whose that is', async () => {
  const home = await openHome()
  await pass(8 * MS_PER_HOUR)
  home.sync()
  await pass(1000)
  const { deviceId, deviceType } = mattress
  // Carries no serialNumber, so it could be anybody's night. As the plug is pulled right after it,
  // Anna's own can't arrive, and taking this one for hers would wrongly end in success.
  world.devices.server.push(find(mattress), 'registerHistoryUploadOverCallback', { deviceId, deviceType })
  find(mattress).pullPlug()
  expect(await outcome(home)).toBe('No new report yet')
})

test.each(['tries again', 'waits'])('a late night is shown when its user %s', async (user) => {
  const home = await openHome()
  await pass(8 * MS_PER_HOUR)
  const before = newestNight(ANNA)
  home.sync()
  await pass(1000)
  find(mattress).pullPlug()
  // 29 seconds after the tap the sync still waits, and at 31 it has given up.
  await pass(28_000)
  expect(home.syncing.value).toBe(true)
  await pass(2000)
  expect([reported(home), newestNight(ANNA)]).toEqual(['No new report yet', before])
  find(mattress).plugIn()
  // A new try before the mattress is online again would only fail once more.
  while (!find(mattress).online) await pass(1000)
  // The user who waits does nothing here, so the late upload alone has to remove the message and
  // bring the toast.
  if (user === 'tries again') tryAgain(home)
  await untilToast()
  expect([alert(), toast(), home.isNew.value]).toEqual([undefined, 'Sync Successful!', true])
})

test('a sync goes on when the user opens another page at once', async () => {
  const home = await openHome()
  await pass(8 * MS_PER_HOUR)
  home.sync()
  await pass(10)
  // Ten milliseconds after the tap the sync has hardly begun. It must outlive the scope it was
  // started in, so that the page opened two seconds later finds the night.
  scope.stop()
  await pass(2000)
  const again = await openHome()
  await pass(12_000)
  expect(again.isNew.value).toBe(true)
})

test('a night of the other side isn’t taken for the user’s own', async () => {
  const home = await openHome()
  await pass(8 * MS_PER_HOUR)
  home.sync()
  await pass(1000)
  const { deviceId, deviceType } = mattress
  // Names side 1, while Anna lies on side 0. The sync must ignore it and go on until her own night
  // arrives.
  const hisNight = { deviceId, deviceType, serialNumber: 1 }
  world.devices.server.push(find(mattress), 'registerHistoryUploadOverCallback', hisNight)
  expect(await outcome(home)).toBe('Sync Successful!')
})

test('a late answer is stored for the side that it belongs to', async () => {
  const home = await openHome()
  // Delays only the next answer, the one for side 1. It arrives after the user has gone back to
  // side 0, and must neither be dropped nor replace Anna's own reports.
  world.faults.set('/pro/data/history/getLastestDayWeekMonth', { late: 3000 }, 1)
  home.sides.choose(1)
  await pass(1000)
  home.sides.choose(0)
  await pass(5000)
  const startOf = (reports = root.mySideReport) => reports?.lastestDayReport?.[0].analysis.startTime
  expect(startOf(home.reports.value)).toBe(newestNight(ANNA))
  expect(startOf(root.otherSideReport)).toBe(newestNight(BEN))
})

test('a new user of the other side doesn’t get the reports of the former one', async () => {
  const home = await openHome()
  home.sides.choose(1)
  await pass(1000)
  expect(home.reports.value).toBeDefined()
  // Changed on the server only, so the phone learns of it when it comes to the foreground. The
  // delay that follows opens a gap in which Ben's reports are the last known ones for that side.
  world.server.devices.bindings(mattress.deviceId)[1].userId = CHLOE
  world.faults.set('/pro/data/history/getLastestDayWeekMonth', { late: 3000 })
  world.phone.background()
  world.phone.foreground()
  await pass(1000)
  // The side stays chosen, but Ben's reports belong to another userId than the new partner's, so
  // nothing is shown until Chloe's have loaded.
  expect([home.sides.shown, home.reports.value]).toEqual([1, undefined])
  await pass(5000)
  expect(home.reports.value?.lastestDayReport?.[0].analysis.startTime).toBe(newestNight(CHLOE))
})
