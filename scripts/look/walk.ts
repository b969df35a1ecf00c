import { readdirSync } from 'node:fs'
import { type Page, test } from '@playwright/test'
import { build, type Rolldown } from 'vite'
import { PhoneInHand } from '../../tests/phone'
import type { Visit } from './visit'

const ROOMS = 'tests/screens'

async function bundleExaminer() {
  const lib = { entry: 'scripts/look/examiner/index.ts', formats: ['iife' as const], name: 'examiner' }
  const outputs = await build({ configFile: false, logLevel: 'error', build: { write: false, lib } })
  return (outputs as Rolldown.RolldownOutput[])[0].output[0].code
}
const examiner = bundleExaminer()

const appOf = ({ screen }: PhoneInHand) => screen.locator('html')

/** Until nothing moves but what always does. */
const settle = (phone: PhoneInHand) => appOf(phone).evaluate(() => window.examiner.settle())

/** Makes the screen as high as all that scrolls in it. */
async function unroll(phone: PhoneInHand, page: Page) {
  const size = page.viewportSize() ?? { width: 0, height: 0 }
  const hidden = () => appOf(phone).evaluate(() => window.examiner.hiddenHeight())
  // What comes into view may grow.
  for (let more = await hidden(); more && size.height < 10_000; more = await hidden()) {
    size.height += more
    await page.setViewportSize(size)
    await settle(phone)
  }
}

async function examine(phone: PhoneInHand, page: Page) {
  const app = appOf(phone)
  const faults = await app.evaluate(() => window.examiner.measure())
  await app.evaluate(() => window.examiner.hideTexts())
  const ground = await page.screenshot({ scale: 'css' })
  return [...faults, ...(await app.evaluate((_, png) => window.examiner.compare(png), ground.toString('base64')))]
}

for (const file of readdirSync(ROOMS)) {
  const room = file.replace('.ts', '')
  const { default: visits }: { default: Visit[] } = await import(`../../${ROOMS}/${file}`)
  for (const { user = '', whole, screens } of visits) {
    for (const [name, go] of Object.entries(screens)) {
      test(`${room}: ${name}`, async ({ page }, { project, annotations, attachments }) => {
        await page.addInitScript({ content: await examiner })
        const phone = new PhoneInHand(page)
        await phone.open({ user })
        await go(phone)
        await settle(phone)
        const path = `look/${project.name}/${room}, ${name}.png`
        const takePicture = () => page.screenshot({ path, animations: 'disabled' })
        if (!whole) await takePicture()
        await unroll(phone, page)
        if (whole) await takePicture()
        attachments.push({ name: 'picture', path, contentType: 'image/png' })
        for (const { rule, what } of await examine(phone, page)) annotations.push({ type: rule, description: what })
      })
    }
  }
}
