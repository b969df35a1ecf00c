export interface Colour {
  r: number
  g: number
  b: number
}

/** A colour of a gradient. `at`: its position, from 0 to 1. */
export type ColourStop = Colour & { at: number }

export const asStyle = ({ r, g, b }: Colour) => `rgb(${r}, ${g}, ${b})`

/** The colour at a position of the gradient. */
export function colourAt(stops: ColourStop[], place: number): Colour {
  const above = stops.find(({ at }) => at >= place) ?? stops[stops.length - 1]
  const below = [...stops].reverse().find(({ at }) => at <= place) ?? stops[0]
  const share = above.at === below.at ? 0 : (place - below.at) / (above.at - below.at)
  const mix = (part: keyof Colour) => Math.round(below[part] + (above[part] - below[part]) * share)
  return { r: mix('r'), g: mix('g'), b: mix('b') }
}
