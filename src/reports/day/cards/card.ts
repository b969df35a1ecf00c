import type { DailyReport } from '../../../platform/server/reportRecords'
import type { Card } from '../../cards/card'

export interface NightCard extends Card {
  /** Breathing events per hour, for the gauge. */
  ahi?: number
}

/** Makes the cards of a subject. Empty if the night has no data for it. */
export type CardMaker = (report: DailyReport) => NightCard[]
