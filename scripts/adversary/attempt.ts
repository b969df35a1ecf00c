import type { Browser, BrowserContextOptions, Page } from '@playwright/test'
import { GaveUp, Person } from './person'
import type { Road } from './road'

/** Nothing moves and nobody chats, which takes most of the time where many phones run side by side. */
function keepStill() {
  if (window === top) return
  console.log = console.warn = () => {}
  const style = '<style>*, ::before, ::after { animation: none !important; transition: none !important }</style>'
  addEventListener('DOMContentLoaded', () => document.head.insertAdjacentHTML('beforeend', style))
}

export async function openPage(browser: Browser, use: BrowserContextOptions) {
  const context = await browser.newContext(use)
  const page = await context.newPage()
  await page.addInitScript(keepStill)
  return page
}

/** Puts somebody with a new phone where the road begins. Nothing is left of the phone that was on this page before. */
export async function beginRoad(page: Page, { user = '', begin }: Road) {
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

/** Walks to the end of the road. Answers what the person waited for in vain. */
export async function attempt(person: Person, { end }: Road, walk: Road['walk']) {
  try {
    await walk(person)
    await end(person)
    return ''
  } catch (error) {
    if (error instanceof GaveUp) return error.message
    throw error
  }
}
