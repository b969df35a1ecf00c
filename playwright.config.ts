import { defineConfig } from '@playwright/test'
import { findBrowser } from './scripts/browser.js'

export default defineConfig({
  testDir: 'tests',
  globalSetup: './tests/server.ts',
  fullyParallel: true,
  // Journeys wait more than they work.
  workers: '100%',
  reporter: 'list',
  timeout: 20_000,
  expect: { timeout: 5_000 },
  use: {
    viewport: { width: 375, height: 667 },
    deviceScaleFactor: 2,
    isMobile: true,
    hasTouch: true,
    trace: 'retain-on-failure',
    launchOptions: { executablePath: findBrowser() },
  },
})
