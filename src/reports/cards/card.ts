import type { Component } from 'vue'
import type { ChartDescription } from '../charts/chart'

/** A colour of the chart and what it stands for. Percentages make the whole of a night. */
export interface Part {
  label: string
  colour: string
  percent?: number
}

export interface Fact {
  label: string
  /** Where the label alone may be taken for something else. */
  icon?: Component
  value: string
  colour?: string
  /** What explains it. */
  help?: string
}

/** How good that is, in a word. */
export interface Grade {
  text: string
  colour?: string
}

/** What a report says of one matter. How it looks is the same for all. */
export interface Card {
  id: string
  icon: Component
  title: string
  /** Name of the explanation behind the title. */
  help?: string
  /** The matter in one figure. */
  figure?: string
  grade?: Grade
  /** Made when the chart comes into view. */
  chart: () => ChartDescription
  parts?: Part[]
  facts?: Fact[]
}
