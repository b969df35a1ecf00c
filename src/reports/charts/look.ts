/** The colours and the font of the page. */
export interface Look {
  accent: string
  line: string
  ink: string
  inkSoft: string
  surface: string
  font: string
}

/** Reads the CSS variables for a chart, since a canvas can't inherit them. */
export function readLook(box: Element): Look {
  const tokens = getComputedStyle(box)
  const token = (name: string) => tokens.getPropertyValue(`--${name}`).trim()
  return {
    accent: token('accent'),
    line: token('line'),
    ink: token('ink'),
    inkSoft: token('ink-soft'),
    surface: token('surface'),
    font: token('font'),
  }
}
