import { t } from '../../i18n'
import type { PeriodName } from '../../platform/server/reports'
import { daysAfter, mondayOf } from '../../platform/time/spans'

/** The first day of last week and of last month, by the phone's clock. */
const begins: Record<PeriodName, (today: Date) => Date> = {
  week: (today) => daysAfter(mondayOf(today), -7),
  month: (today) => new Date(today.getFullYear(), today.getMonth() - 1),
}

/** "Last Week" or "Last Month", if it began on this day. */
export const lastPeriod = (name: PeriodName, first: Date): string | undefined =>
  Number(first) === Number(begins[name](new Date())) ? t(`last_${name}`) : undefined
