import { isNumeric, recentDay } from '../../devices/history/nightDate'
import { lastPeriod } from '../../devices/history/periodDate'
import { t } from '../../i18n'
import type { Night } from '../../platform/server/latestReports'
import { dateFormat } from '../../platform/time/dateFormat'
import { daysAfter, mondayOf } from '../../platform/time/spans'

/** Short names for the narrow rows. September is written "Spt". */
const MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Spt', 'Oct', 'Nov', 'Dec']
const nameOf = (month: Date) => MONTHS[month.getMonth()]

/** "Today", "Mar,5" or "3/5". In another year "Mar 5,2024" or "2024/3/5". Empty without a date from the server. */
export function nightDate(night: Night): string {
  if (!night.dataDate) return ''
  const recent = recentDay(night)
  if (recent) return t(recent)
  const [year, month, day] = night.dataDate.split('-').map(Number)
  const isThisYear = year === new Date().getFullYear()
  if (isNumeric()) return `${isThisYear ? '' : `${year}/`}${month}/${day}`
  return isThisYear ? `${MONTHS[month - 1]},${day}` : `${MONTHS[month - 1]} ${day},${year}`
}

/** "Last Week", "Mar 04~Mar 10,2024" or "2024/03/04~03/10". `end`: the last day of the week. */
export function weekDate(end: Date): string {
  // If the bed is in another time zone, the end may be a Saturday on the phone.
  const monday = mondayOf(end)
  const sunday = daysAfter(monday, 6)
  const last = lastPeriod('week', monday)
  if (last) return last
  if (isNumeric()) return `${dateFormat(monday, 'yyyy/MM/dd')}~${dateFormat(sunday, 'MM/dd')}`
  return `${nameOf(monday)} ${dateFormat(monday, 'dd')}~${nameOf(sunday)} ${dateFormat(sunday, 'dd,yyyy')}`
}

/** "Last Month", "Mar 2024" or "2024/03". */
export function monthDate(month: Date): string {
  const last = lastPeriod('month', month)
  if (last) return last
  return isNumeric() ? dateFormat(month, 'yyyy/MM') : `${nameOf(month)} ${month.getFullYear()}`
}
