import { beforeEach, expect, test, vi } from 'vitest'

const root = document.documentElement
/** How much the phone enlarges each font size that a page sets. */
let phoneScale = 1

const isWide = (width: number) => vi.spyOn(root, 'clientWidth', 'get').mockReturnValue(width)
const shown = () => Math.round(Number.parseFloat(root.style.fontSize) * phoneScale * 1000) / 1000

beforeEach(() => {
  vi.resetModules()
  phoneScale = 1
  vi.stubGlobal('getComputedStyle', () => ({ fontSize: `${Number.parseFloat(root.style.fontSize) * phoneScale}px` }))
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

test('fonts that the phone enlarges leave the layout as it is, also after a turn', async () => {
  phoneScale = 1.15
  isWide(375)
  await import('./rootFontSize')
  expect(shown()).toBe(50)

  const { bus } = await import('../platform/events/bus')
  const sizes: number[] = []
  bus.on('resize', () => sizes.push(shown()))
  isWide(667)
  dispatchEvent(new Event('resize'))
  phoneScale = 1
  dispatchEvent(new Event('resize'))
  expect(sizes).toEqual([88.933, 88.933])
})

test('a page without a width yet keeps its size', async () => {
  isWide(375)
  await import('./rootFontSize')
  isWide(0)
  dispatchEvent(new Event('resize'))
  expect(shown()).toBe(50)
})
