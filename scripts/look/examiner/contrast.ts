/*
 * Rates how well a text stands out from its background in a picture of the page. `readPicture`
 * decodes the picture into a canvas once, and `contrast` then reads the ground of each text from
 * it. The text's own colour comes from its style, drawn on the one-pixel `brush` that all calls
 * share, and is blended with the ground before the two are compared.
 */
import type { ShownText } from './shownText'

type Colour = [red: number, green: number, blue: number, alpha: number]

const canvas = (width: number, height: number) =>
  new OffscreenCanvas(width, height).getContext('2d', { willReadFrequently: true }) as OffscreenCanvasRenderingContext2D

const brush = canvas(1, 1)

export async function readPicture(png: string) {
  const bytes = Uint8Array.from(atob(png), (letter) => letter.charCodeAt(0))
  const image = await createImageBitmap(new Blob([bytes]))
  const picture = canvas(image.width, image.height)
  picture.drawImage(image, 0, 0)
  return picture
}

/** Converts any CSS colour to numbers. */
function readColour(text: string): Colour {
  // Without clearing, a half-transparent colour would mix with the one drawn before it.
  brush.clearRect(0, 0, 1, 1)
  brush.fillStyle = text
  brush.fillRect(0, 0, 1, 1)
  const [red, green, blue, alpha] = brush.getImageData(0, 0, 1, 1).data
  return [red, green, blue, alpha / 255]
}

function brightness(colour: Colour) {
  const [red, green, blue] = colour.map((part) => {
    const share = part / 255
    return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4
  })
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue
}

/**
 * Opacity isn't inherited but multiplies: 0.5 inside 0.5 shows a quarter.
 */
function opacityOf(element: Element | null): number {
  return element ? Number(getComputedStyle(element).opacity) * opacityOf(element.parentElement) : 1
}

/** The most frequent colour in a part of the picture. */
function groundOf(picture: OffscreenCanvasRenderingContext2D, { x, y, width, height }: DOMRect): Colour {
  // The box is used as picture pixels, so the picture needs one pixel for each layout pixel.
  // `getImageData` throws when a side is 0.
  const { data } = picture.getImageData(x, y, Math.max(1, width), Math.max(1, height))
  const counts = new Map<number, number>()
  const pixels = new Uint32Array(data.buffer)
  for (const pixel of pixels) counts.set(pixel, (counts.get(pixel) ?? 0) + 1)
  const [[most]] = [...counts].sort(([, one], [, other]) => other - one)
  // Red is in the lowest byte: 0xFF0080FF gives 255, 128, 0.
  return [most & 255, (most >> 8) & 255, (most >> 16) & 255, 1]
}

/** The contrast between a text and its background in the picture: 1 is invisible, 21 is black on white. */
export function contrast({ element, colour, box }: ShownText, picture: OffscreenCanvasRenderingContext2D) {
  const ground = groundOf(picture, box)
  const [red, green, blue, alpha] = readColour(colour)
  const share = alpha * opacityOf(element)
  const mix = (part: number, behind: number) => part * share + behind * (1 - share)
  const text: Colour = [mix(red, ground[0]), mix(green, ground[1]), mix(blue, ground[2]), 1]
  const [dark, light] = [brightness(text), brightness(ground)].sort((one, other) => one - other)
  // Grey 119 on white: 1.05 / 0.234, about 4.48.
  return (light + 0.05) / (dark + 0.05)
}
