import { beginOf, dayOf, type Span, type SpanName, spans } from './calendar'
import type { Report } from './report'

/** A week or a month that is over. */
export interface Period extends Span {
  /** Its first and its last second. */
  begin: number
  end: number
  timezone: number
  /** By day. */
  reports: (Report | undefined)[]
}

/** Of several nights of one day the longest counts. */
function longestByDay(all: Report[]): Map<number, Report> {
  const longest = new Map<number, Report>()
  for (const report of all) {
    const { summary } = report.night
    const other = longest.get(dayOf(summary))
    if (!other || other.night.summary.recordCount <= summary.recordCount) longest.set(dayOf(summary), report)
  }
  return longest
}

/** Those that are over and have a full night, oldest first. */
export function periodsOf(all: Report[], name: SpanName, now: number): Period[] {
  const timezone = all[all.length - 1]?.night.summary.timezone ?? 0
  const nights = longestByDay(all)
  const found = new Map([...nights.keys()].map(spans[name]).map((span) => [span.first, span]))
  return [...found.values()]
    .map(({ first, days }) => ({
      first,
      days,
      timezone,
      begin: beginOf(first, timezone),
      end: beginOf(first + days, timezone) - 1,
      reports: Array.from({ length: days }, (_, day) => nights.get(first + day)),
    }))
    .filter(({ end, reports }) => end < now && reports.some((report) => report?.isFull))
}

const endOf = ({ night }: Report) => night.summary.startTime + 60 * night.summary.recordCount

/** Weeks and months that the newest night is the first to see the end of. */
export function periodsOverWith(all: Report[], now: number): SpanName[] {
  const [before = 0, newest = 0] = all.slice(-2).map(endOf)
  return (['month', 'week'] as const).filter((name) =>
    periodsOf(all, name, now).some(({ end }) => before <= end && end < newest),
  )
}
