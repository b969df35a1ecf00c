/*
 * Drives the simulator page from outside in one long test: the app runs in an iframe, while the
 * cards around it change the phone, the app's language, the devices and the people. The steps
 * share one page and build on each other, so their order matters. The language must outlive a
 * reload, and the new bed must outlive a refused reset.
 */
import { expect, test } from '@playwright/test'
import { evening } from './evening'

test.use({ viewport: { width: 1280, height: 800 }, isMobile: false, hasTouch: false })

test('the simulated world can be changed in the panel, is kept over a reload, and can be reset', async ({ page }) => {
  const app = page.frameLocator('iframe')
  const panel = (name: string) => page.locator('.card', { has: page.getByRole('heading', { name, exact: true }) })
  await page.goto(`${process.env.PHONE}?user=anna@example.com&now=${evening}`)
  await app.getByRole('button', { name: 'Me', exact: true }).click()
  await expect(app.getByText('Anna')).toBeVisible()

  await panel('Phone').getByRole('button', { name: 'Home key' }).click()
  await page.getByRole('button', { name: 'Back to the app' }).click()
  await panel('App').getByLabel('Language').selectOption('Deutsch')
  await expect.poll(() => page.frames()[1].url()).toContain('language=de')
  // This address carries no user, time or language, so the German that follows can only come from
  // what the page has kept.
  await page.goto(process.env.PHONE ?? '')
  await expect(app.getByRole('navigation')).toBeVisible()
  await expect(panel('App').getByLabel('Language')).toHaveValue('de')

  await panel('New device').getByRole('heading').click()
  await panel('New device').getByLabel('Kind').selectOption('Motion bed FJR350')
  await panel('New device').getByRole('button', { name: 'Unpack it' }).click()
  const bed = panel('Motion bed FJR350 FJR0000000158')
  await expect(bed.getByLabel('Power plug')).toBeInViewport()

  // Register the listener before the click, because an open dialog blocks the page and Playwright
  // dismisses it itself when nobody listens.
  page.once('dialog', (question) => question.dismiss())
  await panel('App').getByRole('button', { name: 'New world' }).click()
  await expect(bed).toBeVisible()
  page.once('dialog', (question) => question.accept())
  await panel('App').getByRole('button', { name: 'New world' }).click()
  await app.getByRole('button', { name: 'Accept' }).click()
  await app.getByRole('button', { name: 'Log in' }).click()
  const consent = app.getByRole('checkbox')
  await expect(consent).toBeVisible()
  await panel('People').getByRole('button', { name: /^Ben/ }).click()
  await consent.check()
  await app.getByRole('button', { name: 'Log in' }).click()
  await expect(panel('Smart mattress R600').getByLabel('Right sleeper')).toBeVisible()
})
