/*
 * Checks the report requests against a mocked `fetch`. A test first chooses the server's answer,
 * then calls the report functions, and looks at the parsed result, the recorded requests or the
 * console. The mock is reset before each test, so recorded calls count from 0 again, while the
 * session set by the first test stays in place for the later ones. The German texts are loaded
 * first because the requests send the current language.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { loadTexts } from '../../i18n'
import {
  getDailyCalendar,
  getDailyData,
  getIntro,
  getPeriodCalendar,
  getPeriodData,
  getShareDaily,
  getSharePeriod,
} from './reports'
import { setSession } from './session'

const server = vi.fn<typeof fetch>()
/**
 * Builds a new `Response` for each call, since a body can be read just once. A string is sent as
 * it is, which lets a test serve text that isn't JSON.
 */
const answers = (status: number, body: unknown) =>
  server.mockImplementation(
    async () => new Response(typeof body === 'string' ? body : JSON.stringify(body), { status }),
  )

const question = { userId: '1001', startTime: 1746400000, order: 0, deviceType: 38 } as const
const startTime = 1746110400
const night = { dataDate: '2025/05/01', summary: { startTime }, analysis: { startTime } }

beforeAll(() => loadTexts('de'))
beforeEach(() => {
  vi.stubGlobal('fetch', server.mockReset())
  localStorage.setItem('userCountry', '{"countryCode":"DE"}')
})

test('each request carries only headers that the server’s CORS rules allow', async () => {
  // The login number stays 1, so `forThisLogin` passes each answer on.
  setSession({ cookie: () => ({ sid: 'S1' }), userId: () => '1001', login: () => 1, header: () => ({}) })
  answers(200, { status: 0 })
  await getDailyData(question)
  await getShareDaily('1001', 1746400000)
  await getDailyCalendar('1001', 1746057600, 1748735999)
  await getIntro('noreport')

  const language = { 'Accept-Language': 'de' }
  const own = { ...language, 'S-sid': 'S1', 'S-channelId': '14200' }
  // In the order of the calls: the own night sends language and login, the shared night the
  // language alone, the calendar nothing, and the explanation the language.
  expect(server.mock.calls.map(([, init]) => init?.headers)).toEqual([own, language, {}, language])
  expect(server.mock.calls[0][0]).toBe(
    'https://api.velorenta.example/pro/data/history/h5/query?userId=1001&startTime=1746400000&order=0&deviceType=38&num=1',
  )
})

// A report in the list wins over the status, so 1013 still gives a night. An empty list is a
// success only with status 0. If just the beginning is known, the date is computed from it:
// 1746110400 is 14:40 UTC on 1 May, and 28800 seconds further east it is 22:40 on the same day.
// Status -1 means that the body couldn't be parsed, so no status was read.
test.each([
  [
    'a night',
    200,
    { status: 0, data: { history: [night] } },
    { ok: true, data: { history: { dataDate: '2025-05-01' } } },
  ],
  ['a night beside a refusal', 200, { status: 1013, data: { history: [night] } }, { ok: true }],
  [
    'a night of which only the beginning is reported',
    200,
    { status: 0, data: { history: [{ summary: { timezone: 28800 }, analysis: { startTime } }] } },
    { ok: true, data: { history: { dataDate: '2025-05-01', summary: { startTime }, detail: { heartRate: [] } } } },
  ],
  ['a night at no time', 200, { status: 0, data: { history: [{ dataDate: '2025-05-01' }] } }, { ok: false }],
  ['no night', 200, { status: 0, data: { history: [] } }, { ok: true, data: undefined }],
  [
    'a refusal',
    200,
    { status: 1001, msg: 'Bitte melden Sie sich an' },
    { status: 1001, message: 'Bitte melden Sie sich an' },
  ],
  ['a broken server', 500, 'oops', { ok: false, status: 500 }],
  ['a page that is no answer', 200, '<html>', { ok: false, status: -1 }],
])('%s is read correctly', async (_, status, body, expected) => {
  answers(status, body)
  expect(await getDailyData(question)).toMatchObject(expected)
})

test('of several nights on one date the calendar has the longest, and of equally long ones the last', async () => {
  // The last number, used as `startTime`, tells the nights apart in the result. On 05-01, 200
  // replaces 30 and 45 is dropped; on 05-02 the second 60 replaces the first, because equal counts
  // replace too.
  const nights = [
    ['05-01', 30, 1],
    ['05-01', 200, 2],
    ['05-01', 45, 3],
    ['05-02', 60, 4],
    ['05-02', 60, 5],
  ].map(([date, recordCount, startTime]) => ({ date: `2025-${date}`, recordCount, startTime }))
  answers(200, { status: 0, data: nights })
  expect((await getDailyCalendar('1001', 0, 1))?.map(({ startTime }) => startTime)).toEqual([2, 5])

  // A failed request gives `undefined`, so that it can be told from a calendar without nights.
  answers(500, 'oops')
  expect(await getDailyCalendar('1001', 0, 1)).toBeUndefined()
})

test('a week or month is still running if the server repeats the newest one as the next', async () => {
  const ends = { startTime: '2025/04/28', endTime: '2025/05/04' }
  // The two times lie 604800 seconds, seven days, apart. A week is compared with `maxStarttime`, a
  // month with `nowTime`.
  const period = { ...ends, nowTime: 1745769600, maxStarttime: 1746374400 }
  answers(200, { status: 0, data: { historyData: [period] } })
  const isRunning = async (name: 'week' | 'month', startTime: number, order: 0 | 1) => {
    const answer = await getPeriodData(name, { userId: '1001', startTime, order })
    return answer.ok && answer.data?.isRunning
  }
  expect(await isRunning('week', 1746374400, 1)).toBe(true)
  // With order 0 the asked time may match as well, but the period before it was wanted, so nothing
  // is repeated.
  expect(await isRunning('week', 1746374400, 0)).toBe(false)
  // This time matches `maxStarttime`, which doesn't count for a month.
  expect(await isRunning('month', 1746374400, 1)).toBe(false)
  expect(await isRunning('month', 1745769600, 1)).toBe(true)
  expect(await getSharePeriod('week', '1004', 1746374400)).toMatchObject({ data: { history: { nowTime: 1745769600 } } })
})

test('the calendar of weeks and months has their first days', async () => {
  answers(200, { status: 0, data: { cals: [{ startTime: '2025/04/28' }] } })
  expect(await getPeriodCalendar('week', '1001', 2025)).toEqual(['2025-04-28'])
  expect(String(server.mock.calls[0][0])).toMatch(/weekMonth=1&userId=1001&maxYear=2025&minYear=2025$/)
  answers(200, { status: 0, data: { cals: [] } })
  // An empty list is a year without reports. If `cals` is missing, as below, the answer counts as
  // failed.
  expect(await getPeriodCalendar('month', '1001', 2025)).toEqual([])
  answers(200, { status: 0, data: {} })
  expect(await getPeriodCalendar('month', '1001', 2025)).toBeUndefined()
})

// The log may name the status or the kind and place of an error, but not its message: that of a
// `SyntaxError` can quote the body, here a heart rate.
test.each<[what: string, serve: () => void, why: RegExp]>([
  ['an HTTP error', () => answers(502, '<html>'), /^502$/],
  ['a refusal', () => answers(200, { status: 1001, msg: 'no' }), /^1001$/],
  ['no answer', () => server.mockRejectedValue(new TypeError('Failed to fetch')), /^TypeError at \S+$/],
  ['an unreadable night', () => answers(200, 'heart 62'), /^SyntaxError( at \S+)?$/],
])('%s is one line in the log, without any data', async (_, serve, why) => {
  serve()
  const lines: string[] = []
  vi.spyOn(console, 'warn').mockImplementation((...parts) => lines.push(parts.join(' ')))
  await getShareDaily('1001', startTime)
  // A line without this prefix becomes `undefined`, so an additional warning of any kind makes
  // `more` non-empty.
  const [line, ...more] = lines.map((text) => text.split('api /pro/data/dataShare/daily refused: ')[1])
  expect(more).toEqual([])
  expect(line).toMatch(why)
})
