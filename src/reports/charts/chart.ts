export interface Scale {
  min: number
  max: number
  step: number
}

/** A dot with an optional text above or below it. Without `height` it is on the line. */
export interface Mark {
  place: number
  height?: number
  text: string
  side: 'top' | 'bottom'
  /** It belongs to the faint line. */
  isFaint?: boolean
}

/** The data of a chart. All charts are drawn in the same style. */
export interface ChartDescription {
  /** A strip shows no scale. Its background has the colour for 0, and values of 1 are highlighted. */
  form: 'line' | 'bars' | 'strip'
  /** One for each value, for example the time of a minute. */
  labels: string[]
  /** For charts of days: every so many days have a label below, or fewer if there is no room. */
  labelEvery?: number
  /** `null`: nothing was measured. */
  values: (number | null)[]
  /** A second list, drawn faintly behind the values. */
  behind?: (number | null)[]
  scale: Scale
  /** Shown above the scale. */
  unit?: string
  /** Shown instead of the numbers of the scale. */
  words?: Record<number, string>
  /** The words name the spaces below their lines, not the lines. */
  wordsBetweenLines?: boolean
  /** The normal range. */
  band?: [from: number, to: number]
  /** How the line crosses a gap. By default it ends there. */
  gaps?: 'dashed' | 'joined'
  marks?: Mark[]
  /** By default all values have the accent colour. */
  colourOf?: (value: number, place: number) => string
  /** The text for a tap on a value. */
  textAt: (place: number) => string
}
