export interface Scale {
  min: number
  max: number
  step: number
}

/** A dot with a word above or below it, or without one; on the line where no height is given. */
export interface Mark {
  place: number
  height?: number
  text: string
  side: 'top' | 'bottom'
  /** On the faint line. */
  isFaint?: boolean
}

/** What a card says of its chart. How it is drawn is the chart's matter, and the same for all. */
export interface ChartDescription {
  /** A strip has no scale: its ground has the colour of 0, and places of 1 stand out. */
  form: 'line' | 'bars' | 'strip'
  /** One for each place along the chart, such as the minute's time of day. */
  labels: string[]
  /** The labels name days, each as wide as a bar: every so many of them stand below, or fewer where there is no room. */
  labelEvery?: number
  /** Nothing where nothing was measured. */
  values: (number | null)[]
  /** Drawn faintly behind the values. */
  behind?: (number | null)[]
  scale: Scale
  /** Stands above the scale. */
  unit?: string
  /** In place of the numbers of the scale. */
  words?: Record<number, string>
  /** What is usual. */
  band?: [from: number, to: number]
  /** How the line gets over a gap; it ends there otherwise. */
  gaps?: 'dashed' | 'joined'
  marks?: Mark[]
  /** The accent everywhere without it. */
  colourOf?: (value: number, place: number) => string
  /** What a tap on a place is told. */
  tell: (place: number) => string
}
