import { readdirSync } from 'node:fs'
import { test, type ViewportSize } from '@playwright/test'
import { PhoneInHand } from '../../tests/phone'
import { examiner, findFaults, measure, settle, unroll } from './examine'
import { speak } from './language'
import type { Visit } from './visit'

const ROOMS = 'tests/screens'
const { LANGUAGE = 'en_us' } = process.env

function look(room: string, name: string, go: Visit['screens'][string], { user = '', whole }: Visit) {
  test(`${room}: ${name}`, async ({ page }, { project, annotations, attachments }) => {
    await page.addInitScript({ content: await examiner })
    const { language, read } = await speak(LANGUAGE, page)
    const phone = new PhoneInHand(page, read)
    const app = phone.screen.locator('html')
    await phone.open({ user, language })
    await go(phone)
    const path = `look/${project.name}/${room}, ${name}.png`
    const takePicture = () => page.screenshot({ path, animations: 'disabled' })

    const examine = async () => {
      await page.setViewportSize(project.use.viewport as ViewportSize)
      await settle(app)
      if (!whole) await takePicture()
      await unroll(app, page)
      if (whole) await takePicture()
      // How colours stand out is the same in every language.
      return LANGUAGE === 'longest' ? measure(app) : findFaults(app, page)
    }
    let faults = await examine()
    // A screen that was still on its way in is not what a person gets to see: only what stays is a fault.
    for (let looks = 1; faults.length && looks < 4; looks++) {
      await page.waitForTimeout(500)
      faults = await examine()
    }
    attachments.push({ name: 'picture', path, contentType: 'image/png' })
    for (const { rule, what } of faults) annotations.push({ type: rule, description: what })
  })
}

for (const file of readdirSync(ROOMS)) {
  const { default: visits }: { default: Visit[] } = await import(`../../${ROOMS}/${file}`)
  for (const visit of visits) {
    for (const [name, go] of Object.entries(visit.screens)) look(file.replace('.ts', ''), name, go, visit)
  }
}
