import type { DailyReport } from '../../../platform/server/reportRecords'
import type { Card } from '../../cards/card'

/** A card in the report of a night. */
export interface NightCard extends Card {
  /** Above the chart is a gauge for breathing events per hour. The night may lack their number. */
  gauge?: { ahi?: number }
  /** When the user opens the first chart below a gauge, this card explains that charts can be tapped. */
  explainsTap?: true
}

/** Makes the cards of a subject. Empty if the night has no data for it. */
export type CardMaker = (report: DailyReport) => NightCard[]
