import { t } from '../../i18n'
import type { PeriodName } from '../../platform/server/reports'
import { daysAfter, mondayOf } from '../../platform/time/spans'

/** The first day of the one before the current one, on the phone's clock. */
const begins: Record<PeriodName, (today: Date) => Date> = {
  week: (today) => daysAfter(mondayOf(today), -7),
  month: (today) => new Date(today.getFullYear(), today.getMonth() - 1),
}

/** "Last Week" or "Last Month", where the one that begins on a day is that. */
export const lastPeriod = (name: PeriodName, first: Date): string | undefined =>
  Number(first) === Number(begins[name](new Date())) ? t(`last_${name}`) : undefined
