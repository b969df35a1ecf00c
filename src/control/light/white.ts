import { type Colour, type ColourStop, colourAt } from '../../ui/components/colours'

export const WHITEST = 255

/** As the white lights of a lamp look, from much white in them to none. */
export const whites: ColourStop[] = [
  { r: 255, g: 190, b: 100, at: 0 },
  { r: 255, g: 255, b: 255, at: 1 },
]
export const lookOfWhite = (white: number) => colourAt(whites, 1 - white / WHITEST)

/** A colour with ever more white in it. */
export const whitened = ({ r, g, b }: Colour): ColourStop[] => [
  { r, g, b, at: 0 },
  { r: 255, g: 255, b: 255, at: 1 },
]
