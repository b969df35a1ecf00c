/** A visible text and how it looks. */
export interface ShownText {
  text: string
  element: Element
  /** The box of its first line. */
  box: DOMRect
  /** The font size, in layout pixels. */
  size: number
  colour: string
}
