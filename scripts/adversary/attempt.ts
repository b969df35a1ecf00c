import type { Browser, BrowserContextOptions, Page } from '@playwright/test'
import { GaveUp, Person } from './person'
import type { Scenario } from './scenario'

/** Switches off animations and logs in the app's page, which would take most of the time of a run. */
function disableAnimations() {
  if (window === top) return
  console.log = console.warn = () => {}
  const style = '<style>*, ::before, ::after { animation: none !important; transition: none !important }</style>'
  addEventListener('DOMContentLoaded', () => document.head.insertAdjacentHTML('beforeend', style))
}

export async function openPage(browser: Browser, use: BrowserContextOptions) {
  const context = await browser.newContext(use)
  const page = await context.newPage()
  await page.addInitScript(disableAnimations)
  return page
}

/**
 * Opens a new phone in this page and brings it to the start of the scenario. All data of the phone before is deleted.
 */
export async function beginScenario(page: Page, { user = '', begin }: Scenario) {
  const origin = new URL(process.env.PHONE ?? '').origin
  const browser = await page.context().newCDPSession(page)
  await page.goto(`${origin}/nothing`)
  await browser.send('Storage.clearDataForOrigin', { origin, storageTypes: 'all' })
  const person = new Person(page)
  await person.open({ user, closed: '' })
  await browser.send('Page.resetNavigationHistory')
  await browser.detach()
  if (begin) await person.restart()
  await begin?.(person)
  return person
}

/** Runs the scenario to its end. Returns what the person has waited for in vain, or ''. */
export async function attempt(person: Person, { end }: Scenario, walk: Scenario['walk']) {
  try {
    await walk(person)
    await end(person)
    return ''
  } catch (error) {
    if (error instanceof GaveUp) return error.message
    throw error
  }
}
