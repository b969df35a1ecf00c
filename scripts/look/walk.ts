import { readdirSync } from 'node:fs'
import { test } from '@playwright/test'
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
    await settle(app)
    const path = `look/${project.name}/${room}, ${name}.png`
    const takePicture = () => page.screenshot({ path, animations: 'disabled' })
    if (!whole) await takePicture()
    await unroll(app, page)
    if (whole) await takePicture()
    attachments.push({ name: 'picture', path, contentType: 'image/png' })
    // How colours stand out is the same in every language.
    const faults = LANGUAGE === 'longest' ? await measure(app) : await findFaults(app, page)
    for (const { rule, what } of faults) annotations.push({ type: rule, description: what })
  })
}

for (const file of readdirSync(ROOMS)) {
  const { default: visits }: { default: Visit[] } = await import(`../../${ROOMS}/${file}`)
  for (const visit of visits) {
    for (const [name, go] of Object.entries(visit.screens)) look(file.replace('.ts', ''), name, go, visit)
  }
}
