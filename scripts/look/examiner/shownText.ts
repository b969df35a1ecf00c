/** Something to read, as it stands on the screen. */
export interface ShownText {
  text: string
  element: Element
  /** Of its first line. */
  box: DOMRect
  /** How high its letters are, in layout pixels. */
  size: number
  colour: string
}
