import { defineConfig } from '@playwright/test'
import journeys from '../playwright.config'

/** Walks the roads of the built app again and again, while one message after the other goes wrong. */
export default defineConfig({
  ...journeys,
  testDir: 'adversary',
  testMatch: 'cases.ts',
  globalSetup: './adversary/scout.ts',
  reporter: [['dot'], ['./adversary/report.ts']],
  use: { ...journeys.use, deviceScaleFactor: 1, actionTimeout: 5000 },
})
