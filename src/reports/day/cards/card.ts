import type { Component } from 'vue'
import type { DailyReport } from '../../../platform/server/reportRecords'
import type { ChartDescription } from '../../charts/chart'

/** A part of the night; the percentages of a card's parts make the whole. */
export interface Part {
  label: string
  colour: string
  percent?: number
}

export interface Fact {
  label: string
  value: string
  colour?: string
  /** What explains it. */
  help?: string
}

/** What a card shows of one matter. How it looks is the same for all. */
export interface NightCard {
  id: string
  icon: Component
  title: string
  /** Name of the explanation behind the title. */
  help: string
  /** The matter in one figure. */
  figure?: string
  /** The server's word for it, a key of the catalogue. */
  grade?: string
  /** Made when the chart comes into view. */
  chart: () => ChartDescription
  /** Breathing events an hour. */
  ahi?: number
  parts?: Part[]
  facts?: Fact[]
}

/** Makes the cards of a matter; none where the night holds nothing of it. */
export type CardMaker = (report: DailyReport) => NightCard[]
