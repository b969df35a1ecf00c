import { t } from '../../i18n'
import type { PeriodHistory } from '../../platform/server/periodRecords'
import type { Part } from '../cards/card'
import { allLevels, unrecorded } from '../levels'

/** The shares of good and bad days of a month, in percent. `undefined` for a week. */
export function sharesOf(period: PeriodHistory): Part[] | undefined {
  const { wonderfulPerc, goodPerc, normalPerc, poorPerc, noRecordPerc } = period
  const percents = [wonderfulPerc, goodPerc, normalPerc, poorPerc, noRecordPerc]
  if (!percents.some((percent) => percent)) return undefined
  return [...allLevels, unrecorded]
    .map(({ name, colour }, place) => ({ label: t(name), colour, percent: percents[place] }))
    .filter(({ percent }) => percent !== undefined)
}
