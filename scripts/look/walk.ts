import { readdirSync } from 'node:fs'
import { type Locator, type Page, test, type ViewportSize } from '@playwright/test'
import { PhoneInHand } from '../../tests/phone'
import { examiner, findFaults, forget, measure, settle, unroll } from './examine'
import { prepareLanguage } from './language'
import { setLetters } from './letters'
import type { Visit } from './visit'

const ROOMS = 'tests/screens'
const { LANGUAGE = 'en_us' } = process.env
/**
 * With the made-up language only the fit is checked. Contrast doesn't depend on the language, and only faults need a
 * picture.
 */
const isMadeUp = LANGUAGE === 'longest'
const { language, read, teach } = prepareLanguage(LANGUAGE)

/** The page is made higher to show all its content, but the phone stays as it is. */
function keepScreen() {
  const { width, height } = screen
  Object.defineProperties(screen, { width: { value: width }, height: { value: height } })
}

/** Examines the present screen, and restores it. */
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
  // The screen may not have been complete yet. Only faults that remain count.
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
    await page.addInitScript({ content: await examiner })
    await page.addInitScript(keepScreen)
    await teach(page)
    await setLetters(page)
    const phone = new PhoneInHand(page, read)
    await phone.open({ user, language })
    for (const [name, go] of Object.entries(ways)) {
      const screen = `${room}: ${name}`
      await test.step(screen, () => go(phone))
      await look(screen, whole, page, phone.screen.locator('html'))
      // Faults that were set for this screen don't affect the next one.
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
