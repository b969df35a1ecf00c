import { locale, t } from '../../i18n'
import { env } from '../config'
import { safeText } from '../log/secrets'
import type { Failure, Result } from '../result'
import { secondsEastOfUtc } from '../time/clock'
import { apiHost, storedCountry } from './hosts'
import type { PeriodHistory, PeriodReport } from './periodRecords'
import type { CalendarNight, DailyHistoryEntry, DailyReport, Explanation } from './reportRecords'
import { current, forThisLogin } from './session'

interface Reply<Data> {
  status?: number
  msg?: string
  data?: Data
}

type Fields = Record<string, string | number>

/** The page sends these questions itself, past the phone. Further headers would not be let across origins. */
async function send<Data>(path: string, fields: Fields, headers: Record<string, string>): Promise<Reply<Data>> {
  console.log('api', safeText({ path, fields }))
  const query = new URLSearchParams(Object.entries(fields).map(([name, value]) => [name, String(value)]))
  try {
    const reply = await fetch(`${apiHost(storedCountry())}${path}?${query}`, { headers })
    return reply.ok ? await reply.json() : { status: reply.status }
  } catch {
    return {}
  }
}

const ask = <Data>(...question: Parameters<typeof send>) => forThisLogin(() => send<Data>(...question))

/** A record counts whatever the status beside it. None is an answer too, unless the request was refused. */
function found<Data>({ status, msg }: Reply<unknown>, record: Data | undefined): Result<Data | undefined, Failure> {
  if (record || status === 0) return { ok: true, data: record }
  return { ok: false, status: status ?? -1, message: msg || t('login_fail') }
}

const inLanguage = () => ({ 'Accept-Language': locale() })
const inOwnName = () => ({
  ...inLanguage(),
  'S-sid': current.session.cookie().sid ?? '',
  'S-channelId': String(env.channelId),
})

type DailyData = Omit<DailyReport, 'history'> & { history?: DailyHistoryEntry[] }

function readNight(reply: Reply<DailyData>) {
  const history = reply.data?.history?.[0]
  return found<DailyReport>(reply, history && { ...reply.data, history })
}

/** 0: the newest night that begins before the time, or the newest period that ended before it; 1: the next one after it. */
export type ReportOrder = 0 | 1

interface NightQuestion {
  userId: string
  /** Epoch seconds. */
  startTime: number
  order: ReportOrder
  /** The kind of the main monitor. */
  deviceType: number
}

/** A night of the signed-in user, or of somebody who lets them read it. */
export const getDailyData = async (question: NightQuestion) =>
  readNight(await ask('/pro/data/history/h5/query', { ...question, num: 1 }, inOwnName()))

/** A night of somebody who shares it with everybody. */
export const getShareDaily = async (userId: string, startTime: number) =>
  readNight(await ask('/pro/data/dataShare/daily', { userId, startTime, type: '1' }, inLanguage()))

/** Somebody may also have napped on a date: its longest night is left. */
function longestOfDate(nights: CalendarNight[]) {
  const kept = new Map<string, CalendarNight>()
  for (const night of nights) {
    const other = kept.get(night.date)
    if (!other || night.recordCount >= other.recordCount) kept.set(night.date, night)
  }
  return [...kept.values()]
}

/** The nights between two times in epoch seconds, one for each date; none when the server can't tell. */
export async function getDailyCalendar(userId: string, startTime: number, endTime: number): Promise<CalendarNight[]> {
  const fields = { startTime, endTime, timezone: secondsEastOfUtc(), userId, dateFormate: 'yyyy-MM-dd' }
  const { data } = await ask<CalendarNight[]>('/pro/data/history/h5/score', fields, {})
  return longestOfDate(data ?? [])
}

type PeriodData = Pick<PeriodReport, 'userInfo'> & { historyData?: PeriodHistory[] }

const periods = { week: { type: 1, newest: 'maxStarttime' }, month: { type: 2, newest: 'nowTime' } } as const
type PeriodName = keyof typeof periods

/** A week or month of the signed-in user, or of somebody who lets them read it. */
export async function getPeriodData(
  period: PeriodName,
  { userId, startTime, order }: Omit<NightQuestion, 'deviceType'>,
) {
  const { type, newest } = periods[period]
  const fields = { userId, startTime, order, num: 1, lang: locale(), type }
  const reply = await ask<PeriodData>('/pro/data/history/h5/weekMonth', fields, inOwnName())
  const history = reply.data?.historyData?.[0]
  const isRunning = order === 1 && history?.[newest] === startTime
  return found<PeriodReport>(reply, history && { history, userInfo: reply.data?.userInfo, isRunning })
}

/** A week or month of somebody who shares it with everybody. */
export async function getSharePeriod(period: PeriodName, userId: string, startTime: number) {
  const fields = { userId, startTime, lang: locale() }
  const reply = await ask<PeriodData>(`/pro/data/dataShare/${period}`, fields, inLanguage())
  const history = reply.data?.historyData?.[0]
  return found<PeriodReport>(reply, history && { history, isRunning: false })
}

/** The first days of a year's weeks or months that have a report: "2025-04-28". None when the server can't tell. */
export async function getPeriodCalendar(period: PeriodName, userId: string, year: number): Promise<string[]> {
  const fields = { weekMonth: periods[period].type, userId, maxYear: year, minYear: year }
  const { data } = await ask<{ cals?: { startTime: string }[] }>('/pro/data/history/h5/cal4WeekMonth', fields, {})
  return (data?.cals ?? []).map(({ startTime }) => startTime.replace(/\//g, '-'))
}

/** What the server explains under a name. */
export async function getIntro(name: string): Promise<Explanation | undefined> {
  const fields = { lang: locale(), name, channelId: env.channelId }
  return (await ask<Explanation>('/pro/other/description/get', fields, inLanguage())).data
}
