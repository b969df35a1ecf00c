import type { Locator, Page } from '@playwright/test'
import { build, type Rolldown } from 'vite'
import type { Fault } from './examiner'

async function bundle() {
  const lib = { entry: 'scripts/look/examiner/index.ts', formats: ['iife' as const], name: 'examiner' }
  const outputs = await build({ configFile: false, logLevel: 'error', build: { write: false, lib } })
  return (outputs as Rolldown.RolldownOutput[])[0].output[0].code
}

/** The script that examines the app from within its page. */
export const examiner = bundle()

/** Waits until all animations that end have ended. */
export const settle = (app: Locator) => app.evaluate(() => window.examiner.settle())

/**
 * Makes the screen high enough to show everything without scrolling. Repeated, since new content may become visible and
 * grow.
 */
export async function unroll(app: Locator, page: Page) {
  const size = page.viewportSize() ?? { width: 0, height: 0 }
  for (let round = 0; round < 5; round++) {
    const hidden = await app.evaluate(() => window.examiner.hiddenHeight())
    if (!hidden) return
    size.height += hidden
    await page.setViewportSize(size)
    await settle(app)
  }
}

/** Roles that need a name for screen readers. */
const NAMED = [
  'button',
  'link',
  'textbox',
  'checkbox',
  'radio',
  'switch',
  'slider',
  'combobox',
  'tab',
  'progressbar',
] as const

async function findNameless(app: Locator): Promise<Fault[]> {
  const nameless = NAMED.map((role) => app.getByRole(role, { name: /^$/ })).reduce((all, more) => all.or(more))
  const marks = await nameless.evaluateAll((elements) => elements.map((element) => window.examiner.markOf(element)))
  return marks.map((what) => ({ rule: 'control without a name', what }))
}

/** Finds what is too small, too wide, cut off or overlapping, and controls without a name or a role. */
export const measure = async (app: Locator): Promise<Fault[]> => [
  ...(await app.evaluate(() => window.examiner.measure())),
  ...(await findNameless(app)),
]

/** Finds all faults, also texts with too little contrast. */
export async function findFaults(app: Locator, page: Page): Promise<Fault[]> {
  const measured = await measure(app)
  await app.evaluate(() => window.examiner.hideTexts())
  const ground = (await page.screenshot({ scale: 'css' })).toString('base64')
  return [...measured, ...(await app.evaluate((_, ground) => window.examiner.compare(ground), ground))]
}

/** Restores the page. */
export const forget = (app: Locator) => app.evaluate(() => window.examiner.forget())
