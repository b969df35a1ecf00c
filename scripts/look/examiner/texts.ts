/*
 * Gathers the texts of the page's nodes, of its fields and of its canvases, and keeps those that
 * nothing covers in the middle or near a corner. Covering is tested with `elementsFromPoint`,
 * which knows only the viewport and skips elements without pointer events, so those must be
 * switched on before.
 */
import { paintedTexts } from './canvas'
import type { ShownText } from './shownText'

function* writtenTexts(): Generator<ShownText> {
  const nodes = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT)
  const range = document.createRange()
  while (nodes.nextNode()) {
    range.selectNodeContents(nodes.currentNode)
    // A node that isn't laid out has no boxes, and is skipped below.
    const [box] = range.getClientRects()
    const element = nodes.currentNode.parentElement
    const text = nodes.currentNode.textContent?.trim()
    if (!text || !box || !element) continue
    const { fontSize, color, fill } = getComputedStyle(element)
    // In a drawing the font size is in the drawing's own units: 10 at a scale of 2 is 20 on the
    // screen. Its letters are painted with `fill`, not `color`.
    const drawing = element instanceof SVGGraphicsElement && element.getScreenCTM()
    const size = Number.parseFloat(fontSize) * (drawing ? drawing.a : 1)
    yield { text, element, box, size, colour: drawing ? fill : color }
  }
}

const FIELDS = 'textarea, input:not([type=checkbox], [type=radio], [type=range])'

function* enteredTexts(): Generator<ShownText> {
  for (const element of document.querySelectorAll<HTMLInputElement>(FIELDS)) {
    const { value, placeholder } = element
    // What a field shows isn't found as a text node of the page. An empty field shows its
    // placeholder, which has a style of its own.
    const { fontSize, color } = getComputedStyle(element, value ? undefined : '::placeholder')
    const box = element.getBoundingClientRect()
    yield { text: value || placeholder, element, box, size: Number.parseFloat(fontSize), colour: color }
  }
}

/**
 * A see-through layer hides nothing, but any background that isn't fully transparent counts as
 * hiding.
 */
function hides(element: Element) {
  const { backgroundColor, backgroundImage } = getComputedStyle(element)
  const isPainted =
    backgroundColor !== 'rgba(0, 0, 0, 0)' || backgroundImage !== 'none' || element.matches('img, canvas')
  return isPainted && element.checkVisibility({ opacityProperty: true })
}

type Point = [right: number, down: number]
const MIDDLE: Point = [0.5, 0.5]
/**
 * Slightly inside the edges: in a box of 200 by 20 the first corner is at 10, 1.
 */
const CORNERS: Point[] = [0.05, 0.95].flatMap((right) => [0.05, 0.95].map((down): Point => [right, down]))

/** The elements that hide a point of this element. */
export function coversOf(element: Element, { x, y, width, height }: DOMRect, [right, down]: Point) {
  // The topmost element comes first, so what precedes the element or its nearest ancestor lies
  // above it. With dialog, span, body only the dialog is above the span.
  const stack = document.elementsFromPoint(x + right * width, y + down * height)
  // The point may be outside of the element's own box: a text can be wider than its element.
  const above = stack.slice(
    0,
    stack.findIndex((other) => other.contains(element)),
  )
  // An element's own descendants don't count as covers.
  return above.filter((other) => !element.contains(other) && hides(other))
}
const isCovered = (element: Element, box: DOMRect, point: Point) => coversOf(element, box, point).length > 0

/** Whether the middle of it is visible: not below a dialog, and not scrolled away. */
export function isSeen(element: Element, box: DOMRect) {
  const { x, y, width, height } = box
  const isThere = document.elementsFromPoint(x + width / 2, y + height / 2).includes(element)
  const isShown = element.checkVisibility({ opacityProperty: true, visibilityProperty: true })
  return isThere && isShown && !isCovered(element, box, MIDDLE)
}

/** The texts that are completely visible. */
export const seenTexts = () =>
  [...writtenTexts(), ...enteredTexts(), ...paintedTexts()].filter(
    ({ text, element, box }) =>
      text && isSeen(element, box) && !CORNERS.some((corner) => isCovered(element, box, corner)),
  )
