import { locale, t } from '../../i18n'
import { env } from '../config'
import { originOf, safeText } from '../log/secrets'
import { anything, day, id, listOf, number, type Read, type Reader, record, required } from '../read'
import { done } from '../result'
import { secondsEastOfUtc } from '../time/clock'
import { apiHost, storedCountry } from './hosts'
import { periodReport } from './periodRecords'
import { withValidLogin } from './renewal'
import { type CalendarNight, calendarNight, dailyReport, type Explanation, explanation } from './reportRecords'
import { current, forThisLogin } from './session'

const replied = record({}, { status: number, msg: id, data: anything })
type Reply = Read<typeof replied>

type Fields = Record<string, string | number>

/** The page itself sends these requests, not the phone. The server's CORS rules allow no further headers. */
async function send(path: string, fields: Fields, headers: () => Record<string, string>): Promise<Reply> {
  console.log('api', safeText({ path, fields }))
  const query = new URLSearchParams(Object.entries(fields).map(([name, value]) => [name, String(value)]))
  try {
    const reply = await fetch(`${apiHost(storedCountry())}${path}?${query}`, { headers: headers() })
    const answer = reply.ok ? (replied(await reply.json()) ?? {}) : { status: reply.status }
    if (answer.status) console.warn('api', path, 'refused:', answer.status)
    return answer
  } catch (error) {
    console.warn('api', path, 'refused:', originOf(error))
    return {}
  }
}

const ask = (...question: Parameters<typeof send>) => forThisLogin(() => withValidLogin(() => send(...question)))

/**
 * Reads the only report in a list. It counts even if the status is a failure. An empty list is a success without a
 * report, unless the status is a failure.
 */
function readOne<Report>({ status, msg, data }: Reply, list: string, read: Reader<Report>) {
  const reports = required(record({ [list]: listOf(anything) }))(data)?.[list]
  if (reports?.length === 0 && status === 0) return done(undefined)
  const report = reports?.length ? read({ ...(data as object), history: reports[0] }) : undefined
  if (report) return done(report)
  const message = msg || t(status === 0 ? 'actionIs_fail' : 'login_fail')
  return { ok: false, status: status ?? -1, message } as const
}

const noHeaders = () => ({})
const inLanguage = () => ({ 'Accept-Language': locale() })
const inOwnName = () => ({
  ...inLanguage(),
  'S-sid': current.session.cookie().sid ?? '',
  'S-channelId': String(env.channelId),
})

const readNight = (reply: Reply) => readOne(reply, 'history', dailyReport)

/**
 * 0: the newest night that begins before the time, or the newest period that ended before it; 1: the next one after it.
 */
export type ReportOrder = 0 | 1

interface NightQuestion {
  userId: string
  /** Epoch seconds. */
  startTime: number
  order: ReportOrder
  /** The kind of the main monitor. */
  deviceType: number
}

/** A night of the signed-in user, or of a user who shares it with them. */
export const getDailyData = async (question: NightQuestion) =>
  readNight(await ask('/pro/data/history/h5/query', { ...question, num: 1 }, inOwnName))

/** A night of a user who shares it publicly. */
export const getShareDaily = async (userId: string, startTime: number) =>
  readNight(await ask('/pro/data/dataShare/daily', { userId, startTime, type: '1' }, inLanguage))

/** Keeps the longest night of each date. The others are naps. */
function longestOfDate(nights: CalendarNight[]) {
  const kept = new Map<string, CalendarNight>()
  for (const night of nights) {
    const other = kept.get(night.date)
    if (!other || night.recordCount >= other.recordCount) kept.set(night.date, night)
  }
  return [...kept.values()]
}

/** The nights between two times in epoch seconds, one for each date; `undefined` if the request fails. */
export async function getDailyCalendar(userId: string, startTime: number, endTime: number) {
  const fields = { startTime, endTime, timezone: secondsEastOfUtc(), userId, dateFormate: 'yyyy-MM-dd' }
  const { data } = await ask('/pro/data/history/h5/score', fields, noHeaders)
  const nights = required(listOf(calendarNight))(data)
  return nights && longestOfDate(nights)
}

/**
 * The newest period is still running, and has no report. Whoever asks for it gets the one before again, which then
 * repeats the asked time in the field that `newest` names.
 */
const periods = { week: { type: 1, newest: 'maxStarttime' }, month: { type: 2, newest: 'nowTime' } } as const
export type PeriodName = keyof typeof periods

const readPeriod = (reply: Reply) => readOne(reply, 'historyData', periodReport)

/** A week or month of the signed-in user, or of a user who shares it with them. */
export async function getPeriodData(
  period: PeriodName,
  { userId, startTime, order }: Omit<NightQuestion, 'deviceType'>,
) {
  const { type, newest } = periods[period]
  const fields = { userId, startTime, order, num: 1, lang: locale(), type }
  const report = readPeriod(await ask('/pro/data/history/h5/weekMonth', fields, inOwnName))
  if (report.ok && report.data) report.data.isRunning = order === 1 && report.data.history[newest] === startTime
  return report
}

/** A week or month of a user who shares it publicly. */
export async function getSharePeriod(period: PeriodName, userId: string, startTime: number) {
  const fields = { userId, startTime, lang: locale() }
  return readPeriod(await ask(`/pro/data/dataShare/${period}`, fields, inLanguage))
}

const periodCalendar = record({ cals: required(listOf(record({ startTime: day }))) })

/** The first days, "2025-04-28", of a year's weeks or months with a report; `undefined` if the request fails. */
export async function getPeriodCalendar(period: PeriodName, userId: string, year: number) {
  const fields = { weekMonth: periods[period].type, userId, maxYear: year, minYear: year }
  const { data } = await ask('/pro/data/history/h5/cal4WeekMonth', fields, noHeaders)
  return periodCalendar(data)?.cals.map(({ startTime }) => startTime)
}

/** An explanation from the server, by its name. */
export async function getIntro(name: string): Promise<Explanation | undefined> {
  const fields = { lang: locale(), name, channelId: env.channelId }
  return explanation((await ask('/pro/other/description/get', fields, inLanguage)).data)
}
