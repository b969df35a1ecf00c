import type { Page } from '@playwright/test'
import { expect, type PhoneInHand } from './phone'

/** The page's memory, listeners and other objects after a garbage collection. */
async function countObjects(page: Page) {
  const browser = await page.context().newCDPSession(page)
  await browser.send('Performance.enable')
  await browser.send('HeapProfiler.collectGarbage')
  const { metrics } = await browser.send('Performance.getMetrics')
  const read = (name: string) => metrics.find((metric) => metric.name === name)?.value ?? 0
  return { elements: read('Nodes'), listeners: read('JSEventListeners'), bytes: read('JSHeapUsedSize') }
}

/** Lets `go` repeat its steps fifty times, and checks that the page has no more objects than before. */
export async function expectNoLeaks(phone: PhoneInHand, page: Page, go: (times: number) => Promise<unknown>) {
  await phone.screen.locator('html').evaluate((html) => {
    html.insertAdjacentHTML('beforeend', '<style>* { transition: none !important }</style>')
  })
  await go(10)
  const before = await countObjects(page)
  await go(50)
  // Some growth is allowed, since the browser keeps the lines of the console.
  const allowed = { ...before, bytes: before.bytes + 2_000_000 }
  const grown = async () => {
    const after = await countObjects(page)
    return (Object.keys(after) as (keyof typeof after)[]).filter((what) => after[what] > allowed[what])
  }
  // A busy machine takes a moment to close the last page.
  await expect.poll(grown, 'has grown').toEqual([])
}
