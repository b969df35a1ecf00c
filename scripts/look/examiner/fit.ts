import { MARGIN, paintedTexts } from './canvas'
import { coversOf, isSeen } from './texts'

interface Line {
  text: string
  element: Element
  box: DOMRect
  /** Its begin or end is cut off by an element that can't be scrolled. */
  isCut?: boolean
}

/** The visible part of a line. */
function clip(text: string, element: Element, { left, right, top, height }: DOMRect): Line {
  let isCut = false
  for (let around: Element | null = element; around; around = around.parentElement) {
    const { overflowX } = getComputedStyle(around)
    const room = around.getBoundingClientRect()
    if (overflowX === 'visible' || (left >= room.left - 1 && right <= room.right + 1)) continue
    left = Math.max(left, room.left)
    right = Math.min(right, room.right)
    if (/auto|scroll/.test(overflowX)) break
    isCut = true
  }
  return { text, element, box: new DOMRect(left, top, right - left, height), isCut }
}

/** Every visible line of text. */
function shownLines(): Line[] {
  const lines: Line[] = [...paintedTexts()].map(({ text, element, box: { x, y, width, height } }) => ({
    text,
    element,
    box: new DOMRect(x + MARGIN, y + MARGIN, width - 2 * MARGIN, height - 2 * MARGIN),
  }))
  const nodes = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT)
  const range = document.createRange()
  while (nodes.nextNode()) {
    const element = nodes.currentNode.parentElement
    const text = nodes.currentNode.textContent?.trim()
    if (!text || !element) continue
    range.selectNodeContents(nodes.currentNode)
    lines.push(...[...range.getClientRects()].map((box) => clip(text, element, box)))
  }
  return lines.filter(({ element, box }) => box.width > 0 && isSeen(element, box))
}

/** Whether an element is meant to be above another one, like a menu or a hint. */
function isAbove(element: Element, other: Element) {
  for (let part: Element | null = element; part && !part.contains(other); part = part.parentElement) {
    if (/absolute|fixed/.test(getComputedStyle(part).position)) return true
  }
  return false
}

/** Whether another element covers its begin or its end. */
const isCovered = ({ element, box }: Line) =>
  [0.05, 0.95].some((right) => coversOf(element, box, [right, 0.5]).some((other) => !isAbove(other, element)))

/** Lines may overlap by this share of their height, since their boxes are higher than the letters. */
const ALLOWED_OVERLAP = 0.3

function overlap(a: Line, b: Line) {
  if (a.element === b.element ? a.text === b.text : isAbove(a.element, b.element) || isAbove(b.element, a.element))
    return false
  const width = Math.min(a.box.right, b.box.right) - Math.max(a.box.left, b.box.left)
  const height = Math.min(a.box.bottom, b.box.bottom) - Math.max(a.box.top, b.box.top)
  return width > 2 && height > ALLOWED_OVERLAP * Math.min(a.box.height, b.box.height)
}

/** Texts that overlap. */
const overlapping = (lines: Line[]) =>
  lines.flatMap((line, place) =>
    lines
      .slice(place + 1)
      .filter((other) => overlap(line, other))
      .map((other) => ({ text: line.text, other: other.text })),
  )

const WITH_PLACEHOLDER = 'input[placeholder], textarea[placeholder]'
const pen = document.createElement('canvas').getContext('2d')

/** Placeholders that are longer than their field. */
function longPlaceholders() {
  return [...document.querySelectorAll<HTMLInputElement>(WITH_PLACEHOLDER)].flatMap((field) => {
    if (field.value || !pen || !isSeen(field, field.getBoundingClientRect())) return []
    const { font, paddingLeft, paddingRight } = getComputedStyle(field)
    pen.font = font
    const room = field.clientWidth - Number.parseFloat(paddingLeft) - Number.parseFloat(paddingRight)
    return pen.measureText(field.placeholder).width > room + 1 ? [field.placeholder] : []
  })
}

export function unfitTexts() {
  const lines = shownLines()
  const cut = lines.filter((line) => line.isCut || isCovered(line)).map(({ text }) => text)
  return { cut: [...new Set([...cut, ...longPlaceholders()])], overlapping: overlapping(lines) }
}
