/*
 * Checks the real length of a rem for various pages, screens and text sizes. The module under test
 * acts as soon as it is imported, so each test sets up its fake browser first and then imports a
 * fresh copy. The mocks derive the measured width from the font size that the module has set,
 * which closes the loop of setting, measuring and correcting.
 */
import { beforeEach, expect, test, vi } from 'vitest'

const root = document.documentElement
/** By how much the phone enlarges text, and with it the rem. */
let letters = 1
let rem = 1

const isWide = (width: number) => vi.spyOn(root, 'clientWidth', 'get').mockReturnValue(width)
const hasScreen = (width: number, height: number) => vi.stubGlobal('screen', { width, height })
const remWidth = () => Number.parseFloat(root.style.fontSize) * rem
const shown = () => Math.round(remWidth() * 1000) / 1000

beforeEach(() => {
  // The module remembers the enlargement in a variable, which would otherwise carry over from the
  // test before.
  vi.resetModules()
  letters = rem = 1
  // A screen of 0 by 0 counts as unknown, so that the page's width alone decides.
  hasScreen(0, 0)
  vi.stubGlobal('getComputedStyle', () => ({ fontSize: `${Number.parseFloat(root.style.fontSize) * letters}px` }))
  vi.spyOn(HTMLElement.prototype, 'getBoundingClientRect').mockImplementation(function (this: HTMLElement) {
    return new DOMRect(0, 0, Number.parseFloat(this.style.width) * remWidth(), 0)
  })
})

test.each([
  [375, 50],
  [414, 55.2],
  [750, 100],
  [751, 66.667],
])('on a page of %i px a rem has %f px', async (width, size) => {
  isWide(width)
  await import('./rootFontSize')
  expect(shown()).toBe(size)
})

// The screen's shorter side is the limit. The second phone's page is wider than 750 and counts as
// 500, but its screen allows 430: 100 * 430 / 750 = 57.333.
test.each([
  ['a phone on its side', 667, 667, 375, 50],
  ['a phone on its side whose screen is described upright', 932, 430, 932, 57.333],
  ['a tablet', 1180, 1180, 820, 66.667],
  ['a small tablet', 960, 960, 600, 66.667],
  ['a window on a desktop', 700, 1920, 1080, 93.333],
])('lengths are those of the device held upright: %s', async (_, page, width, height, size) => {
  isWide(page)
  hasScreen(width, height)
  await import('./rootFontSize')
  expect(shown()).toBe(size)
})

test.each([
  ['an old web view enlarges both', 1.3],
  ['a new web view enlarges only the letters', 1],
])('large text doesn’t change the layout, also after the phone is turned: %s', async (_, remScale) => {
  letters = 1.3
  rem = remScale
  isWide(375)
  await import('./rootFontSize')
  // If the rem is enlarged too, the first 50 px measure 65. The module then sets 50 / 1.3 = 38.46
  // px, which measures 50 again.
  expect(shown()).toBe(50)

  // Imported after the reset, so that it is the same bus that the fresh module uses.
  const { bus } = await import('../platform/events/bus')
  const sizes: number[] = []
  bus.on('resize', () => sizes.push(shown()))
  isWide(667)
  dispatchEvent(new Event('resize'))
  // Text is back to normal size, so the remembered factor of 1.3 no longer fits and has to be
  // measured anew.
  letters = rem = 1
  dispatchEvent(new Event('resize'))
  expect(sizes).toEqual([88.933, 88.933])
})

test('while the page has no width its font size doesn’t change', async () => {
  isWide(375)
  await import('./rootFontSize')
  isWide(0)
  dispatchEvent(new Event('resize'))
  expect(shown()).toBe(50)
})
