/*
 * Tests how nights travel through the simulated server: they arrive directly or as an upload, are
 * analysed, and come back as day, week and month reports, home page data and push messages. Each
 * test opens a new world at noon on 14 May 2025 and logs in one user. Time moves only when a test
 * moves it, so the tests can check waiting times to the millisecond. Reports are read with `ask`,
 * which behaves like the report page, while the app's own requests go through a `Client`. `story`
 * describes a night, and `nightOf` turns it into an upload.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { env } from '../../src/platform/config'
import { openWorld, pass } from '../../tests/world'
import { fetchAcross } from '../phone/crossOrigin'
import type { World } from '../world'
import { clockText } from './reports/calendar'
import type { nightReport } from './reports/nightReport'
import type { periodReport } from './reports/periodReport'
import { evening, nightOf, type Story } from './reports/stories'
import { Client } from './testClient'

type Json = Record<string, unknown>
type Night = ReturnType<typeof nightReport>
interface NightAnswer {
  demoHistory: boolean
  history: Night[]
}

const ANNA = 1001
const BEN = 1002
const MEI = 1003
const CHLOE = 1004
const OTTO = 1007

let world: World
let anna: Client

// A new world for each test keeps stored nights, friendships and letters from leaking into the
// next one.
beforeEach(async () => {
  world = openWorld('2025-05-14T12:00')
  anna = new Client(world)
  await anna.logIn('anna@example.com', 'moonlight1')
})

/** Requests data as the report page does: without the phone, and with the `sid` of the login. */
async function ask<T>(path: string, fields: Json, client = anna): Promise<T> {
  const { sid } = /sid=(?<sid>[^;]*)/.exec(client.cookie)?.groups ?? { sid: '' }
  const query = new URLSearchParams(Object.entries(fields).map(([name, value]) => [name, String(value)]))
  const answer = fetchAcross(
    world.phone,
    new Request(`${env.kelvanorHost[client.region]}${path}?${query}`, { headers: { 'S-sid': sid } }),
  )
  // The clock has to move between sending the request and awaiting it, because an answer held back
  // by a timer would otherwise never arrive. Three seconds are more than the two that an analysis
  // takes. Every call therefore leaves the clock three seconds later.
  vi.advanceTimersByTime(3000)
  return (await (await answer).json()).data
}

const now = () => Math.floor(Date.now() / 1000)
/**
 * `order` 0 asks for the newest night that began before `startTime`, and a night that began
 * exactly then is left out. `userId` says whose nights are read, `client` who reads them.
 */
const nightBefore = (userId: number, startTime = now(), client = anna) =>
  ask<NightAnswer>('/pro/data/history/h5/query', { userId, startTime, order: 0, num: 1 }, client)

/** Every night of a user, newest first. */
async function allNights(userId: number) {
  const nights: Night[] = []
  // The start of the night just read is the next limit. As the limit itself is excluded, no night
  // comes twice, and an empty history ends the loop.
  for (let time = now(); ; time = nights[nights.length - 1].summary.startTime) {
    const { history } = await nightBefore(userId, time)
    if (!history.length) return nights
    nights.push(history[0])
  }
}

/**
 * A calm night of 470 minutes on one monitor. `more` is spread last, so it can replace each of
 * these values.
 */
const story = (more: Partial<Story> = {}): Story => ({
  start: evening(Date.now()),
  minutes: 470,
  source: 38,
  deviceId: '38000001',
  wakings: 2,
  ...more,
})

test('the same night always gives the same report, and a restless night gets a lower score', async () => {
  const read = async (more?: Partial<Story>) => {
    world.server.nights.arrive(ANNA, nightOf(story(more)))
    // One second is added because the limit is exclusive and the night begins exactly in the
    // evening.
    const { history } = await nightBefore(ANNA, evening(Date.now()) / 1000 + 1)
    return history[0]
  }
  const calm = await read()
  const restless = await read({ wakings: 12, heart: 8 })
  // All three nights have the same start and device, so each one replaces the one before. The calm
  // night comes back after the restless one, and nothing of the latter may remain in its report.
  expect(await read()).toEqual(calm)
  expect(calm.analysis.scale).toBeGreaterThanOrEqual(80)
  expect(restless.analysis.scale).toBeLessThan(70)
  expect(restless.analysis.mdWakeSleepPerc).toBeGreaterThan(2 * calm.analysis.mdWakeSleepPerc)
  expect(restless.thirdAdvice.advices).toContainEqual(expect.objectContaining({ title: 'Interrupted sleep' }))
})

test('the lists of a night are consistent', async () => {
  for (const { summary, analysis, detail } of await allNights(CHLOE)) {
    const perMinute = [analysis.sleepCurveArray, analysis.sleepEventArray, detail.heartRate, detail.breathRate]
    // These lists have one entry for each recorded minute, so the same index means the same minute
    // in all of them.
    expect(perMinute.map((list) => list.length)).toEqual(perMinute.map(() => summary.recordCount))
    const { mdDeepSleepPerc, mdRemSleepPerc, mdLightSleepPerc, mdWakeSleepPerc } = analysis
    // The shares are whole parts of one night, so rounding must not turn the sum into 99 or 101.
    expect(mdDeepSleepPerc + mdRemSleepPerc + mdLightSleepPerc + mdWakeSleepPerc).toBe(100)
    const { asleepTime, duration, sleepEventArray } = analysis
    // The events are bit flags: bit 1 is set in the minute of falling asleep, bit 2 in the minute
    // after the sleep.
    expect(sleepEventArray[asleepTime] & 1).toBe(1)
    // When the sleep lasts until the recording ends, that minute would lie behind the end of the
    // list, so there is nothing to check.
    if (asleepTime + duration < summary.recordCount) expect(sleepEventArray[asleepTime + duration] & 2).toBe(2)
    const turns = detail.status.filter((code) => code === 6)
    expect(detail.statusValue.filter((strength) => strength > 0)).toHaveLength(turns.length)
    const [begin, , , ...pauses] = analysis.ahiArray
    expect(pauses.reduce((all, count) => all + count, 0)).toBe(analysis.osaCnt + analysis.csaCnt)
    // After three leading entries the list has one count for each clock hour that the night
    // touches. The low byte of the first entry is the offset into the first hour: with 40 and 470
    // minutes, 510 / 60 gives 9 hours.
    expect(pauses).toHaveLength(Math.ceil(((begin % 256) + summary.recordCount) / 60))
    const { hrvArray, hrvStart, hrvEnd } = analysis
    // Start and end are minutes of the day, with a value every five minutes and both ends
    // included. From 1380 (23:00) to 420 (07:00) the remainder turns -960 into 480, which makes 97
    // values.
    if (hrvArray.length) expect(hrvArray).toHaveLength(((hrvEnd - hrvStart + 1440) % 1440) / 5 + 1)
  }
})

test('the prepared nights cover every level of a report', async () => {
  const nights = await allNights(CHLOE)
  // The distinct values are compared as complete lists, so a level that no night reaches fails the
  // test, and so does an unexpected one.
  const seen = (read: (night: Night) => unknown) => [...new Set(nights.map(read))].sort()
  const grades = ['excessive', 'normal', 'to_slow', 'to_strong']
  expect(seen(({ analysis }) => analysis.heartLevel)).toEqual(grades)
  expect(seen(({ analysis }) => analysis.breathLevel)).toEqual(grades)
  expect(seen(({ analysis }) => analysis.bodyLevel)).toEqual(['excessive', 'normal', 'to_strong'])
  expect(seen(({ analysis }) => analysis.ahiLevel)).toEqual(['high_risk', 'low_risk', 'medium_risk', 'no_risk'])
  expect(seen(({ analysis }) => analysis.snLevel)).toEqual(['mild_a', 'minimal', 'moderate_a', 'none', 'severe_a'])
  // `sort` compares numbers as text, which puts 255 before 3.
  expect(seen(({ analysis }) => analysis.hrvStress)).toEqual([0, 1, 2, 255, 3])
  expect(seen(({ summary }) => summary.errorCode)).toEqual([0, 51])
  expect(seen(({ analysis }) => analysis.flaginvalid)).toEqual([0, 1])
  const classes = [90, 75, 60, 1, 0]
  // The index of the first limit that the score reaches is its class: 74 misses 90 and 75 and gets
  // class 2, and a score of 0 gets class 4.
  expect(seen(({ analysis }) => classes.findIndex((least) => analysis.scale >= least))).toEqual([0, 1, 2, 3, 4])
})

test('home page and report show the same night when two monitors have recorded it', async () => {
  const start = Date.now() - 9 * 3_600_000
  world.server.nights.arrive(ANNA, nightOf(story({ start })))
  // This night overlaps the first but has another `deviceId`, so it is kept beside it instead of
  // replacing it. The `deviceType` of a request then decides which of the two is shown.
  world.server.nights.arrive(ANNA, nightOf(story({ start: start + 60_000, source: 20489, deviceId: '89000001' })))
  for (const [deviceType, deviceId] of [
    [38, '38000001'],
    [20489, '89000001'],
  ]) {
    const fields = { userId: ANNA, deviceType }
    const [night] = (await ask<NightAnswer>('/pro/data/history/h5/query', { ...fields, startTime: now(), order: 0 }))
      .history
    const newest = await anna.ask<Json>('POST /pro/data/history/getLastestDayWeekMonth', fields)
    expect(night.summary).toMatchObject({ deviceId })
    expect(newest.data).toMatchObject({ lastestDayReport: [{ summary: { deviceId } }] })
  }
})

test('reports can be read by friends, and by the user of the other side of the bed if they are shared', async () => {
  // A reader without permission is not refused but gets the sample, so `demoHistory` tells whether
  // the nights are real.
  expect((await nightBefore(BEN)).demoHistory).toBe(false)
  const ben = new Client(world)
  await ben.logIn('ben@example.com', 'starlight2')
  // A `dataShareFlag` of 1 hides the nights and 0 shares them.
  const sharing = { deviceId: '38000001', deviceType: 38, leftRight: 1, dataShareFlag: 1 }
  await ben.ask('POST /pro/device/data/share/update', sharing)
  expect((await nightBefore(BEN)).demoHistory).toBe(true)
  expect((await nightBefore(CHLOE)).demoHistory).toBe(false)
  // The same nights stay closed to another reader, so the permission depends on who asks.
  expect((await nightBefore(CHLOE, now(), ben)).demoHistory).toBe(true)
})

test('a user without nights gets a sample report', async () => {
  const mei = new Client(world, 'CN')
  await mei.logIn('mei@example.com', 'yueliang3')
  expect(await nightBefore(MEI, now(), mei)).toMatchObject({
    demoHistory: true,
    history: [{ summary: { source: 38 } }],
  })
  // Unlike the report page, this route has no sample and answers with an empty object.
  expect((await mei.ask('POST /pro/data/history/lastReport')).data).toEqual({})
  const newest = await mei.ask('POST /pro/data/history/getLastestDayWeekMonth', { userId: MEI })
  expect(newest.data).toMatchObject({ lastestDayReport: [], lastestDayReportInvalide: true })
})

test('the report of a new night is ready after two seconds, and the phone gets a push message', async () => {
  world.phone.alias = { userId: String(ANNA), sid: '' }
  world.server.nights.arrive(ANNA, nightOf(story({ start: Date.now() - 8 * 3_600_000 })))
  let newest: unknown
  // This request is not awaited, because its answer waits for the analysis and only `pass` below
  // moves the clock on.
  anna.ask<Json>('POST /pro/data/history/lastReport').then(({ data }) => {
    newest = data.startTime
  })
  await pass(1800)
  // 1800 ms are 200 short of the analysis time, and the next step completes it exactly.
  expect(newest).toBeUndefined()
  await pass(200)
  // The night began eight hours before it arrived, and two seconds have passed since.
  expect(newest).toBe(now() - 8 * 3600 - 2)
  expect(world.letters).toMatchObject([{ to: 'this phone', text: 'Your new sleep report is ready.' }])
})

test('a night that two monitors have recorded is announced once', async () => {
  world.phone.alias = { userId: String(ANNA), sid: '' }
  const start = Date.now() - 8 * 3_600_000
  world.server.nights.arrive(ANNA, nightOf(story({ start })))
  // The first night is announced during these twenty minutes. The second one overlaps it, so
  // `arrive` does not count it as new, although its start and device differ.
  await pass(20 * 60_000)
  world.server.nights.arrive(ANNA, nightOf(story({ start: start + 60_000, source: 20489, deviceId: '89000001' })))
  await pass(2000)
  expect(world.letters).toHaveLength(1)
})

test('an upload is stored completely or not at all', async () => {
  // The second entry has neither a start nor a record count, so the valid first entry must be
  // refused along with it.
  const nights = [nightOf(story()), { summary: {}, detail: {} }]
  const before = (await allNights(ANNA)).length
  const upload = (historyList: object[]) => anna.ask('POST /pro/data/history/uploadAuto', { historyList })
  expect(await upload(nights)).toMatchObject({ status: 1005 })
  expect(await allNights(ANNA)).toHaveLength(before)
  expect(await upload(nights.slice(0, 1))).toMatchObject({ status: 0 })
  expect(await allNights(ANNA)).toHaveLength(before + 1)
})

test('the prepared weeks cover every comment and every gap of a week', async () => {
  const otto = new Client(world)
  await otto.logIn('otto@example.com', 'longnight7')
  type Week = ReturnType<typeof periodReport> & { startTime: string }
  const weeks: Week[] = []
  // `startTime` of an answer is a text like "2025/05/05", so `nowTime`, the start of the week in
  // seconds, serves as the next limit.
  for (let startTime = now(); weeks.length < 10; startTime = weeks[weeks.length - 1].nowTime) {
    const fields = { userId: OTTO, startTime, order: 0, num: 1, lang: 'en-us', type: 1 }
    const { historyData } = await ask<{ historyData: Week[] }>('/pro/data/history/h5/weekMonth', fields, otto)
    weeks.push(historyData[0])
  }
  const words = (subject: keyof Week['commentAnalysis']) =>
    [...new Set(weeks.map(({ commentAnalysis }) => commentAnalysis[subject].evaluate))].sort().join()
  expect(words('scoreComment')).toBe('average,bad,good,superb')
  expect(words('sleepTimeComment')).toBe('excess,lack,sufficient')
  expect(words('sleepEfficiencyComment')).toBe('bad,good,superb')
  expect(words('sleepRegularComment')).toBe('irregular,regular')
  expect(words('sleepBreakUpComment')).toBe('more,normal')
  expect(words('ahiComment')).toBe('height,low,mid,normal')
  expect(words('heartRateComment')).toBe('height,low,normal')
  expect(words('breathRateComment')).toBe('height,low,normal')
  const some = (fits: (week: Week) => boolean) => expect(weeks.some(fits)).toBe(true)
  // Days with a negative score do not count, so this looks for a week with a single scored night.
  some(({ scoreValue }) => scoreValue.filter((score) => score >= 0).length === 1)
  some(({ avgHeartRate, avgBreathRate }) => !avgHeartRate && avgBreathRate > 0)
  some(({ avgHrv }) => avgHrv === 255)
  some(({ avgSnoreTime }) => avgSnoreTime === -1)
})

test('the first night after a week or a month also sends the message that its report is ready', async () => {
  world.phone.alias = { userId: String(ANNA), sid: '' }
  const sleepUntil = async (morning: string) => {
    // Emptying the list in place keeps the array into which the world goes on putting its letters.
    world.letters.length = 0
    vi.setSystemTime(new Date(morning))
    world.server.nights.arrive(ANNA, nightOf(story({ start: Date.now() - 8 * 3_600_000 })))
    await pass(2000)
    // Only messages about a week or a month have a `reportType`, so `undefined` stands for the
    // message about the night itself.
    return world.letters.map(({ opens }) => opens?.params.reportType)
  }
  expect(await sleepUntil('2025-05-18T07:00')).toEqual([undefined])
  // 19 May is a Monday, so a week has just ended. The night after it brings no second message
  // about that week.
  expect(await sleepUntil('2025-05-19T07:00')).toEqual(['week', undefined])
  expect(await sleepUntil('2025-05-20T07:00')).toEqual([undefined])
  // This is a Saturday, but no night has arrived since 20 May, so the message about the week of 19
  // May comes only now.
  expect(await sleepUntil('2025-05-31T07:00')).toEqual(['week', undefined])
  // May is over, while the week still lasts until the end of this Sunday.
  expect(await sleepUntil('2025-06-01T07:00')).toEqual(['month', undefined])
})

test('after the clocks have changed, the nights of the month before keep their hours', async () => {
  vi.setSystemTime(new Date('2025-04-03T12:00'))
  // Both nights begin at 22:40 local time, one before and one after the change. With April's
  // offset, the hours of the March night would be shifted.
  const [before, after] = ['2025-03-05T22:40', '2025-04-02T22:40'].map((start) => new Date(start).getTime())
  for (const start of [before, after]) world.server.nights.arrive(ANNA, nightOf(story({ start })))
  const { history } = await nightBefore(ANNA, before / 1000 + 1)
  const fields = { userId: ANNA, startTime: now(), order: 0, num: 1, lang: 'en-us', type: 2 }
  const { historyData } = await ask<{ historyData: Json[] }>('/pro/data/history/h5/weekMonth', fields)
  const asleep = 22 * 60 + 40 + history[0].analysis.asleepTime
  // Days count from 0, so 5 March has index 4. The expected time is minute 1360 of the day plus
  // the minutes until sleep.
  expect(historyData[0]).toMatchObject({
    nowTime: new Date('2025-03-01T00:00').getTime() / 1000,
    startSleepValue: { 4: clockText(asleep) },
  })
})

test('weeks can be stepped through, and after the newest one it is returned again', async () => {
  interface Week {
    historyData: { startTime: string; nowTime: number; maxStarttime: number; scoreValue: number[] }[]
  }
  // `order` 0 steps back from `startTime` and 1 steps forward.
  const week = async (startTime: number, order: number) => {
    const fields = { userId: ANNA, startTime, order, num: 1, lang: 'en-us', type: 1 }
    const { historyData } = await ask<Week>('/pro/data/history/h5/weekMonth', fields)
    return historyData[0]
  }
  const newest = await week(now(), 0)
  // On Wednesday 14 May the current week is unfinished, so the newest one begins on Monday 5 May.
  expect(newest).toMatchObject({ startTime: '2025/05/05', scoreValue: { length: 7 } })
  const before = await week(newest.nowTime, 0)
  expect(before.startTime).toBe('2025/04/28')
  expect((await week(before.nowTime, 1)).startTime).toBe('2025/05/05')
  const again = await week(newest.nowTime, 1)
  // `maxStarttime` equals `nowTime` when there is no later week to step to.
  expect([again.nowTime, again.maxStarttime]).toEqual([newest.nowTime, newest.nowTime])
})
