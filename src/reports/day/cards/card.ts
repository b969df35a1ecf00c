import type { DailyReport } from '../../../platform/server/reportRecords'
import type { Card } from '../../cards/card'

export interface NightCard extends Card {
  /** Breathing events an hour. */
  ahi?: number
}

/** Makes the cards of a matter; none where the night holds nothing of it. */
export type CardMaker = (report: DailyReport) => NightCard[]
