/*
 * Checks that the built app works when its page is opened from a file, as a web view may do. The
 * tests need a finished build in `DIST`. `openFile` puts the simulated world into the page before
 * the app's own scripts run, and sets the clock to the evening. One test uses the app as usual,
 * one counts its starts, and one takes files away for a while to see that they are loaded later.
 */
import { cpSync, readdirSync, renameSync } from 'node:fs'
import { resolve } from 'node:path'
import { pathToFileURL } from 'node:url'
import { expect, type Page, test } from '@playwright/test'
import { build, type Rolldown } from 'vite'
import { usualModel } from '../sim/page/launch'
import { evening } from './evening'

const DIST = process.env.DIST ?? 'dist'

/** The simulated world as one classic script, since a page from a file can load no modules. */
async function worldAsScript() {
  // Builds in memory and without the project's configuration, so nothing in the package is
  // overwritten. The format `iife` gives a single script without imports, and its code is in the
  // first output.
  const { output } = (await build({
    configFile: false,
    logLevel: 'error',
    publicDir: false,
    build: { write: false, rolldownOptions: { input: 'sim/page/inPage.ts', output: { format: 'iife' } } },
  })) as Rolldown.RolldownOutput
  return output[0].code
}

/** Opens the page in this folder in the evening, for a user who has logged in before. */
async function openFile(page: Page, folder: string) {
  // Both the clock and the script must be in place before `goto`: an init script runs only in
  // pages that are opened after it was added.
  await page.clock.install({ time: new Date(evening) })
  await page.addInitScript({ content: await worldAsScript() })
  await page.goto(`${pathToFileURL(resolve(folder))}/index.html?${new URLSearchParams({ ...usualModel })}`)
}

const isVisible = (page: Page) => page.evaluate(() => window.phone?.world.phone.visible)

test('the app also runs when the phone opens its page as a file', async ({ page }) => {
  // The listener is added before the page opens, so that errors during the start are caught too.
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

test('the app starts only once in a web view that can load modules from a file', async ({
  playwright,
  launchOptions,
}) => {
  // This flag lets the browser load modules from files, and it can only be set at launch, so the
  // test needs a browser of its own.
  const browser = await playwright.chromium.launch({ ...launchOptions, args: ['--allow-file-access-from-files'] })
  const page = await browser.newPage()
  const starts: string[] = []
  page.on('console', (line) => line.text().startsWith('launch:') && starts.push(line.text()))
  await openFile(page, DIST)
  await expect(page.getByText('Left Bed')).toBeVisible()
  // Waits until loading has come to rest. A second start would otherwise come after the count and
  // go unnoticed.
  await page.waitForLoadState('networkidle')
  expect(starts).toHaveLength(1)
  await browser.close()
})

/** Takes these files out of the package. Returns the function that puts them back. */
function hide(folder: string, begin: string) {
  const names = readdirSync(`${folder}/assets`).filter((name) => name.startsWith(begin))
  for (const name of names) renameSync(`${folder}/assets/${name}`, `${folder}/${name}`)
  return () => {
    for (const name of names) renameSync(`${folder}/${name}`, `${folder}/assets/${name}`)
  }
}

test('in a page from a file, texts and screens that can’t be read at first are read later', async ({ page }, info) => {
  // Works on a copy in this test's own output folder, because other tests may be reading `DIST` at
  // the same time.
  const copy = info.outputPath('dist')
  cpSync(DIST, copy, { recursive: true })
  const showTexts = hide(copy, 'en_us-legacy')
  // The wait begins before the page opens and is awaited later; the message could otherwise be
  // missed.
  const hasFailed = page.waitForEvent('console', (line) => line.text().startsWith('start '))
  await openFile(page, copy)
  await hasFailed
  // Nobody taps anything after the texts are back: the app has to try again by itself.
  showTexts()
  await expect(page.getByText('Left Bed')).toBeVisible()

  // This works after the start because the settings are loaded only when they are first opened.
  // Here it is the second tap that makes the app try again.
  const showSettings = hide(copy, 'account-settings-legacy')
  await page.getByRole('navigation').getByText('Me', { exact: true }).tap()
  await page.getByText('Configure').tap()
  await expect(page.getByText('The page could not be loaded')).toBeVisible()
  showSettings()
  await page.getByText('Configure').tap()
  await expect(page.getByText('Current Version')).toBeVisible()
})
