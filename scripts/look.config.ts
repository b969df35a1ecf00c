import { defineConfig } from '@playwright/test'
import journeys from '../playwright.config'

const phone = (width: number, height: number) => ({ name: String(width), use: { viewport: { width, height } } })

/** On a tablet only the pages of the tabs are checked. */
const tablet = { ...phone(820, 1180), grep: /home: |account: me/ }

/** Takes pictures of every screen, and checks them: on a common phone, and on a small one held both ways. */
export default defineConfig({
  ...journeys,
  testDir: 'look',
  testMatch: 'walk.ts',
  globalSetup: '../tests/server.ts',
  use: { ...journeys.use, screenshot: 'only-on-failure' },
  reporter: [['dot'], ['./look/report.ts']],
  projects: [phone(375, 667), phone(320, 568), phone(568, 320), tablet],
})
