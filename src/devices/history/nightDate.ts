import { locale, t } from '../../i18n'
import type { Night } from '../../platform/server/latestReports'
import type { DailyReport } from '../../platform/server/reportRecords'
import { secondsEastOfUtc, timestamp } from '../../platform/time/clock'
import { nightOf } from '../../platform/time/timeOfDay'
import { SECONDS_PER_DAY } from '../../platform/time/units'
import { getDeviceConfig } from '../kinds/registry'

/** Keys of the catalogue. */
export const MONTHS = ['jan', 'feb', 'mar', 'apr', 'may', 'jun', 'jul', 'aug', 'sep', 'oct', 'nov', 'dec'] as const

/** Whether the language writes months as numbers. */
export const isNumeric = () => ['zh-cn', 'zh-hk', 'zh-tw', 'ja', 'ko'].includes(locale())
const partsOf = (date: string) => [date.slice(0, 4), date.slice(5, 7), date.slice(8, 10)]

/** A whole name needs a blank before the number, a shortened one has its full stop. */
function monthBefore(month: string) {
  const name = t(MONTHS[Number(month) - 1])
  return name.endsWith('.') ? name : `${name} `
}

/** "Mar.05,2024", "Mär 05,2024" or "2024/03/05". */
export function dateTitle(date: string): string {
  const [year, month, day] = partsOf(date)
  return isNumeric() ? `${year}/${month}/${day}` : `${monthBefore(month)}${day},${year}`
}

/** "Mar.2024" or "2024/03". */
export function monthTitle(date: string): string {
  const [year, month] = partsOf(date)
  return isNumeric() ? `${year}/${month}` : monthBefore(month) + year
}

/** Whether a night is today's or yesterday's, in the bed's time zone. */
export function recentDay({ dataDate, summary }: Night): 'today' | 'yesterday' | undefined {
  const zone = getDeviceConfig(summary.source).report?.lacksClock ? secondsEastOfUtc() : summary.timezone
  const date = partsOf(dataDate).join('-')
  if (date === nightOf(timestamp(), zone)) return 'today'
  return date === nightOf(timestamp() - SECONDS_PER_DAY, zone) ? 'yesterday' : undefined
}

/** The title of a night's report. Only its own user reads that a report is a sample. */
export function nightTitle({ history, demoHistory }: DailyReport, isOwn: boolean): string {
  if (demoHistory) return t(isOwn ? 'demodata' : 'today')
  const recent = recentDay(history)
  return recent ? t(recent) : dateTitle(history.dataDate)
}
