import { type Colour, type ColourStop, colourAt } from './colours'

export const WHITEST = 255

/** The shades of a lamp's white light, from the highest value of `w` to 0. */
export const whites: ColourStop[] = [
  { r: 255, g: 190, b: 100, at: 0 },
  { r: 255, g: 255, b: 255, at: 1 },
]
export const shadeOfWhite = (white: number) => colourAt(whites, 1 - white / WHITEST)

/** From a pure colour to white. */
export const whitened = ({ r, g, b }: Colour): ColourStop[] => [
  { r, g, b, at: 0 },
  { r: 255, g: 255, b: 255, at: 1 },
]
