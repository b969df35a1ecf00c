import type { Component } from 'vue'
import { type TextKey, t } from '../../i18n'
import type { ChartDescription } from '../charts/chart'

/** An entry of a chart's legend. The percentages of all parts are those of the whole night. */
export interface Part {
  label: string
  /** Without colours there is no bar of the shares. */
  colour?: string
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

/** A fact from a value that the report may lack. Then it is left out. */
export const factOf = (
  label: TextKey,
  value: number | undefined,
  say: (value: number) => string,
  icon?: Component,
): Fact[] => (value === undefined ? [] : [{ label: t(label), value: say(value), icon }])

/** A chart of data that the report may lack. */
export const chartOf = (data: unknown[], chart: () => ChartDescription) => (data.length ? chart : undefined)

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
  /** Can't be closed. */
  fixed?: true
  /** The main figure. */
  figure?: string
  grade?: Grade
  /** Called only when the chart becomes visible. It needs at least one value. */
  chart?: () => ChartDescription
  parts?: Part[]
  facts?: Fact[]
}
