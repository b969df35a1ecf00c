import type { Look } from './option'

/** The page's own tokens, for whatever is drawn on a canvas. */
export function readLook(): Look {
  const tokens = getComputedStyle(document.documentElement)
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
