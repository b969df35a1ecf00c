import { beginOf, dayOf, type Span, type SpanName, spans } from './calendar'
import type { Report } from './report'

/** A finished week or month. */
export interface Period extends Span {
  /** Its first and its last second. */
  begin: number
  end: number
  /** One entry for each day. */
  reports: (Report | undefined)[]
}

/** A day with several nights is represented by the longest. */
function longestByDay(all: Report[]): Map<number, Report> {
  const longest = new Map<number, Report>()
  for (const report of all) {
    const { summary } = report.night
    const other = longest.get(dayOf(summary))
    if (!other || other.night.summary.recordCount <= summary.recordCount) longest.set(dayOf(summary), report)
  }
  return longest
}

/** The finished periods with at least one full night, oldest first. */
export function periodsOf(all: Report[], name: SpanName, now: number): Period[] {
  const nights = longestByDay(all)
  const found = new Map([...nights.keys()].map(spans[name]).map((span) => [span.first, span]))
  return [...found.values()]
    .map(({ first, days }) => {
      const reports = Array.from({ length: days }, (_, day) => nights.get(first + day))
      const zones = reports.flatMap((report) => report?.night.summary.timezone ?? [])
      return {
        first,
        days,
        begin: beginOf(first, zones[0]),
        end: beginOf(first + days, zones[zones.length - 1]) - 1,
        reports,
      }
    })
    .filter(({ end, reports }) => end < now && reports.some((report) => report?.isFull))
}

const endOf = ({ night }: Report) => night.summary.startTime + 60 * night.summary.recordCount

/** The kinds of periods that have ended between the newest night and the one before. */
export function periodsOverWith(all: Report[], now: number): SpanName[] {
  const [before = 0, newest = 0] = all.slice(-2).map(endOf)
  return (['month', 'week'] as const).filter((name) =>
    periodsOf(all, name, now).some(({ end }) => before <= end && end < newest),
  )
}
