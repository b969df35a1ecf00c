import type { DailyReport } from '../../../platform/server/reportRecords'
import type { Card } from '../../cards/card'

/** Makes the cards of a subject. Empty if the night has no data for it. */
export type CardMaker = (report: DailyReport) => Card[]
