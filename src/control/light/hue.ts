import type { Colour, ColourStop } from './colours'

/** From one colour to the next, only one channel changes from 0 to 255 or back. */
const CORNERS: Colour[] = [
  { r: 255, g: 0, b: 0 },
  { r: 255, g: 0, b: 255 },
  { r: 0, g: 0, b: 255 },
  { r: 0, g: 255, b: 255 },
  { r: 0, g: 255, b: 0 },
  { r: 255, g: 255, b: 0 },
]
const STEPS = 255
/** The last position before red. */
export const LAST_HUE = CORNERS.length * STEPS - 1

/** All pure colours as a line from red to red. */
export const hues: ColourStop[] = [
  ...CORNERS.map((colour, corner) => ({ ...colour, at: (corner * STEPS) / LAST_HUE })),
  { r: 255, g: 1, b: 0, at: 1 },
]

const CHANNELS = ['r', 'g', 'b'] as const

/** The position of a pure colour. For other colours it is that of red. */
export function placeOfHue(colour: Colour): number {
  for (const [corner, from] of CORNERS.entries()) {
    const to = CORNERS[(corner + 1) % CORNERS.length]
    const moving = CHANNELS.find((channel) => from[channel] !== to[channel]) as keyof Colour
    const fits = CHANNELS.every((channel) => channel === moving || colour[channel] === from[channel])
    if (fits) return Math.min(LAST_HUE, corner * STEPS + Math.abs(colour[moving] - from[moving]))
  }
  return 0
}
