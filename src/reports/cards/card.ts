import type { Component } from 'vue'
import type { ChartDescription } from '../charts/chart'

/** An entry of a chart's legend. The percentages of all parts are those of the whole night. */
export interface Part {
  label: string
  colour: string
  percent?: number
}

export interface Fact {
  label: string
  /** For labels that could be misunderstood. */
  icon?: Component
  value: string
  colour?: string
  /** The name of its explanation. */
  help?: string
}

/** A grade in one word. */
export interface Grade {
  text: string
  colour?: string
}

/** The content of a card. All cards have the same design. */
export interface Card {
  id: string
  icon: Component
  title: string
  /** The name of the explanation that the title opens. */
  help?: string
  /** The main figure. */
  figure?: string
  grade?: Grade
  /** Called only when the chart becomes visible. */
  chart: () => ChartDescription
  parts?: Part[]
  facts?: Fact[]
}
