import { defineConfig } from '@playwright/test'
import journeys from '../playwright.config'

/** Measures the built app with the journeys' own phone, one thing at a time. */
export default defineConfig({
  ...journeys,
  testDir: '.',
  testMatch: '*.bench.ts',
  globalSetup: '../tests/server.ts',
  workers: 1,
  fullyParallel: false,
  timeout: 120_000,
  // A trace would be measured too.
})
