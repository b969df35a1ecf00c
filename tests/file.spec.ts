import { cpSync, readdirSync, renameSync } from 'node:fs'
import { resolve } from 'node:path'
import { pathToFileURL } from 'node:url'
import { expect, type Page, test } from '@playwright/test'
import { build, type Rolldown } from 'vite'
import { usualModel } from '../sim/page/launch'

const DIST = process.env.DIST ?? 'dist'

/** The simulated world as one classic script, since a page from a file can load no modules. */
async function worldAsScript() {
  const { output } = (await build({
    configFile: false,
    logLevel: 'error',
    publicDir: false,
    build: { write: false, rolldownOptions: { input: 'sim/page/inPage.ts', output: { format: 'iife' } } },
  })) as Rolldown.RolldownOutput
  return output[0].code
}

/** Opens the page in this folder, for a user who has logged in before. */
async function openFile(page: Page, folder: string) {
  await page.addInitScript({ content: await worldAsScript() })
  await page.goto(`${pathToFileURL(resolve(folder))}/index.html?${new URLSearchParams({ ...usualModel })}`)
}

const isVisible = (page: Page) => page.evaluate(() => window.phone?.world.phone.visible)

test('the app also runs when the phone opens its page as a file', async ({ page }) => {
  const errors: unknown[] = []
  page.on('pageerror', (error) => errors.push(error))
  await openFile(page, DIST)
  await expect(page.getByText('Left Bed')).toBeVisible()
  await expect.poll(() => isVisible(page)).toBe(true)
  await page.getByText('Daily Report').tap()
  await expect(page.getByText('Superb').first()).toBeVisible()
  await page.goBack()
  await page.getByText('Bedside Lamp').tap()
  await expect(page.getByRole('button', { name: 'Light Color 5' })).toBeVisible()
  expect(errors).toEqual([])
  expect(await page.evaluate(() => window.phone?.world.errors)).toEqual([])
})

test('a page from a file also starts when its texts can’t be read at first', async ({ page }, info) => {
  const copy = info.outputPath('dist')
  cpSync(DIST, copy, { recursive: true })
  const texts = readdirSync(`${copy}/assets`).filter((name) => name.startsWith('en_us-legacy'))
  for (const name of texts) renameSync(`${copy}/assets/${name}`, `${copy}/${name}`)
  const hasFailed = page.waitForEvent('console', (line) => line.text().startsWith('start '))
  await openFile(page, copy)
  await hasFailed
  for (const name of texts) renameSync(`${copy}/${name}`, `${copy}/assets/${name}`)
  await expect(page.getByText('Left Bed')).toBeVisible()
})
