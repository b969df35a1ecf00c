import { defineConfig } from '@playwright/test'
import journeys from '../playwright.config'

/** Runs each scenario in the built app many times. Each time another message fails. */
export default defineConfig({
  ...journeys,
  testDir: 'adversary',
  testMatch: 'cases.ts',
  globalSetup: './adversary/recordMessages.ts',
  reporter: [['dot'], ['./adversary/report.ts']],
  use: { ...journeys.use, deviceScaleFactor: 1, actionTimeout: 5000 },
})
