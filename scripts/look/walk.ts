import { readdirSync } from 'node:fs'
import { type Locator, type Page, test, type ViewportSize } from '@playwright/test'
import { PhoneInHand } from '../../tests/phone'
import { examiner, findFaults, forget, measure, settle, unroll } from './examine'
import { learn } from './language'
import type { Visit } from './visit'

const ROOMS = 'tests/screens'
const { LANGUAGE = 'en_us' } = process.env
/** How colours stand out is the same in every language, and a picture is needed only of what doesn't fit. */
const isMadeUp = LANGUAGE === 'longest'
const { language, read, teach } = learn(LANGUAGE)

/** Examines what the phone shows, and leaves it as it was. */
async function look(screen: string, whole: boolean, page: Page, app: Locator) {
  const { project, attachments, annotations } = test.info()
  const size = project.use.viewport as ViewportSize
  const path = `look/${project.name}/${screen.replace(':', ',')}.png`
  const takePicture = () => page.screenshot({ path, animations: 'disabled' })

  const examine = async () => {
    await page.setViewportSize(size)
    await settle(app)
    if (!isMadeUp && !whole) await takePicture()
    await unroll(app, page)
    if (!isMadeUp && whole) await takePicture()
    return isMadeUp ? measure(app) : findFaults(app, page)
  }
  let faults = await examine()
  // A screen that was still on its way in is not what a person gets to see: only what stays is a fault.
  for (let looks = 1; faults.length && looks < 4; looks++) {
    await page.waitForTimeout(500)
    faults = await examine()
  }
  if (isMadeUp && faults.length) await takePicture()
  attachments.push({ name: screen, contentType: 'image/png', ...((!isMadeUp || faults.length) && { path }) })
  for (const { rule, what } of faults) annotations.push({ type: screen, description: `${rule}: ${what}` })
  await forget(app)
  await page.setViewportSize(size)
}

function walk(room: string, ways: NonNullable<Visit['walk']>, { user = '', whole = false }: Visit) {
  const names = Object.keys(ways)
  test(`${room}: ${names.join(', ')}`, async ({ page }) => {
    test.setTimeout(60_000 + 15_000 * names.length)
    await page.addInitScript({ content: await examiner })
    await teach(page)
    const phone = new PhoneInHand(page, read)
    await phone.open({ user, language })
    for (const [name, go] of Object.entries(ways)) {
      const screen = `${room}: ${name}`
      await test.step(screen, () => go(phone))
      await look(screen, whole, page, phone.screen.locator('html'))
      // What went wrong on the way to this screen goes well again on the next one.
      await phone.world(({ faults }) => faults.clear())
    }
  })
}

for (const file of readdirSync(ROOMS)) {
  const room = file.replace('.ts', '')
  const { default: visits }: { default: Visit[] } = await import(`../../${ROOMS}/${file}`)
  for (const visit of visits) {
    if (visit.walk) walk(room, visit.walk, visit)
    for (const [name, go] of Object.entries(visit.screens ?? {})) walk(room, { [name]: go }, visit)
  }
}
