import type { Page } from '@playwright/test'
import { compressedSize, firstLoads } from '../scripts/firstLoads'
import { expect, type PhoneInHand, test } from './phone'

/** The compressed size of the files that the app has loaded for its first page. */
async function loaded(phone: PhoneInHand, page: Page) {
  const all = await phone.screen
    .locator('html')
    .evaluate(() => [location.href, ...performance.getEntriesByType('resource').map(({ name }) => name)])
  // Two seconds later the app also loads the report. On a busy machine that may be before the test looks.
  const report = all.findIndex((file) => file.includes('ReportPage'))
  const files = report < 0 ? all : all.slice(0, report)
  const contents = await Promise.all(files.map(async (file) => (await page.request.get(file)).body()))
  return contents.reduce((sum, content) => sum + compressedSize(content), 0)
}

test('the start board loads no more than its limit', async ({ phone, page }) => {
  await expect(phone.screen.getByRole('button', { name: 'Log in' })).toBeVisible()
  expect(await loaded(phone, page)).toBeLessThan(firstLoads['start board'].limit)
})

test.describe('for a known user', () => {
  test.use({ user: 'anna@example.com' })

  test('the home tab loads no more than its limit', async ({ phone, page }) => {
    await expect(phone.screen.getByRole('navigation')).toBeVisible()
    expect(await loaded(phone, page)).toBeLessThan(firstLoads['home tab'].limit)
  })
})

test('the texts that no screen uses are loaded by the page that compares all texts', async ({ phone }) => {
  await phone.restart({ route: '/docDev', params: {} })
  await expect(phone.screen.locator('tbody tr')).toHaveCount(1480)
  await expect(phone.screen.locator('td.empty')).toHaveCount(0)
})
