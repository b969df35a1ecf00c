import { defineConfig } from '@playwright/test'
import { findBrowser } from './scripts/browser.js'

export default defineConfig({
  testDir: 'tests',
  globalSetup: './tests/server.ts',
  fullyParallel: true,
  // Journeys wait more than they work.
  workers: '100%',
  reporter: 'list',
  // Only ends what hangs. A slow machine may need minutes for fifty rounds through the report.
  timeout: 600_000,
  // A busy machine may be late once. The list then calls the journey flaky.
  retries: process.env.CI ? 1 : 0,
  expect: { timeout: 30_000 },
  use: {
    // A tap on something that isn't there fails soon, and its message names what is missing.
    actionTimeout: 30_000,
    viewport: { width: 375, height: 667 },
    deviceScaleFactor: 2,
    isMobile: true,
    hasTouch: true,
    timezoneId: 'Europe/Berlin',
    // The journeys share browser processes, which saves a fifth of the time. Between them all stored data is deleted.
    reuseContext: true,
    // Costs a third of the time. What failed is run again with `--trace on`.
    trace: 'off',
    launchOptions: { executablePath: findBrowser() },
  },
})
