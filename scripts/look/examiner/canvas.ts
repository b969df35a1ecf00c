import type { ShownText } from './shownText'

/** The texts on each canvas since it was last cleared, in the canvas's own pixels. */
const written = new Map<HTMLCanvasElement, Omit<ShownText, 'element'>[]>()

/** Texts on a canvas can't be hidden to see the background. So their boxes get a margin that shows it. */
export const MARGIN = 4

function placeOf(context: CanvasRenderingContext2D, text: string, x: number, y: number) {
  const { a: scale, e: right, f: down } = context.getTransform()
  const ink = context.measureText(text)
  return new DOMRect(
    (x - ink.actualBoundingBoxLeft - MARGIN) * scale + right,
    (y - ink.actualBoundingBoxAscent - MARGIN) * scale + down,
    (ink.actualBoundingBoxLeft + ink.actualBoundingBoxRight + 2 * MARGIN) * scale,
    (ink.actualBoundingBoxAscent + ink.actualBoundingBoxDescent + 2 * MARGIN) * scale,
  )
}

/** A canvas has no list of its texts, so they are recorded when they are drawn. */
export function noteCanvasTexts({ prototype }: typeof CanvasRenderingContext2D) {
  const { fillText, clearRect } = prototype
  prototype.clearRect = function (...area) {
    written.delete(this.canvas)
    clearRect.apply(this, area)
  }
  prototype.fillText = function (text, x, y, ...more) {
    fillText.call(this, text, x, y, ...more)
    const size = Number.parseFloat(/[\d.]+px/.exec(this.font)?.[0] ?? '') * this.getTransform().a
    const note = { text, box: placeOf(this, text, x, y), size, colour: String(this.fillStyle) }
    written.set(this.canvas, [...(written.get(this.canvas) ?? []), note])
  }
}

/** The texts on all canvases, with their places on the screen. */
export function* paintedTexts(): Generator<ShownText> {
  for (const [element, notes] of written) {
    const { x, y, width } = element.getBoundingClientRect()
    const scale = width / element.width
    for (const { text, box, size, colour } of notes) {
      const place = new DOMRect(x + box.x * scale, y + box.y * scale, box.width * scale, box.height * scale)
      yield { text, element, box: place, size: size * scale, colour }
    }
  }
}
