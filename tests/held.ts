import type { Page } from '@playwright/test'
import { expect, type PhoneInHand } from './phone'

/** What the browser holds once the rubbish is gone. */
async function held(page: Page) {
  const browser = await page.context().newCDPSession(page)
  await browser.send('Performance.enable')
  await browser.send('HeapProfiler.collectGarbage')
  const { metrics } = await browser.send('Performance.getMetrics')
  const read = (name: string) => metrics.find((metric) => metric.name === name)?.value ?? 0
  return { elements: read('Nodes'), listeners: read('JSEventListeners'), bytes: read('JSHeapUsedSize') }
}

/** Goes fifty rounds, each without the pauses of a finger, and ends where it began. */
export async function leavesNothing(phone: PhoneInHand, page: Page, go: (times: number) => Promise<unknown>) {
  await phone.screen.locator('html').evaluate((html) => {
    html.insertAdjacentHTML('beforeend', '<style>* { transition: none !important }</style>')
  })
  await go(10)
  const before = await held(page)
  await go(50)
  await expect.poll(async () => (await held(page)).elements).toBeLessThanOrEqual(before.elements)
  const after = await held(page)
  expect(after.listeners).toBeLessThanOrEqual(before.listeners)
  // The browser keeps the lines of the console.
  expect(after.bytes - before.bytes).toBeLessThan(2_000_000)
}
