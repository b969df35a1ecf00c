import { defineConfig } from '@playwright/test'
import journeys from '../playwright.config'

const phone = (width: number, height: number) => ({ name: String(width), use: { viewport: { width, height } } })

/** The pages of the tabs are also checked in landscape and on a tablet. */
const wide = (width: number, height: number) => ({ ...phone(width, height), grep: /home: |account: me/ })

/** Takes pictures of every screen of the built app, on a common phone and on a small one, and checks them. */
export default defineConfig({
  ...journeys,
  testDir: 'look',
  testMatch: 'walk.ts',
  globalSetup: '../tests/server.ts',
  use: { ...journeys.use, actionTimeout: 15_000, screenshot: 'only-on-failure' },
  reporter: [['dot'], ['./look/report.ts']],
  projects: [phone(375, 667), phone(320, 568), wide(667, 375), wide(820, 1180)],
})
