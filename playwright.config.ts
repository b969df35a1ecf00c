import { defineConfig } from '@playwright/test'
import { findBrowser } from './scripts/browser.js'

// Where the phone lies it is past eight in the evening, whenever the journeys run: nobody is in bed yet.
const hoursEast = ((31 - new Date().getUTCHours()) % 24) - 11
const timezoneId = `Etc/GMT${hoursEast > 0 ? '-' : '+'}${Math.abs(hoursEast)}`

export default defineConfig({
  testDir: 'tests',
  globalSetup: './tests/server.ts',
  fullyParallel: true,
  // Journeys wait more than they work.
  workers: '100%',
  reporter: 'list',
  timeout: 20_000,
  // A busy machine may be late once. The list then calls the journey flaky.
  retries: process.env.CI ? 1 : 0,
  expect: { timeout: 5_000 },
  use: {
    viewport: { width: 375, height: 667 },
    deviceScaleFactor: 2,
    isMobile: true,
    hasTouch: true,
    timezoneId,
    // Costs a third of the time. What failed is run again with `--trace on`.
    trace: 'off',
    launchOptions: { executablePath: findBrowser() },
  },
})
