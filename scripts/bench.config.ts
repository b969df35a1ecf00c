import { defineConfig } from '@playwright/test'
import journeys from '../playwright.config'

/** Measures the speed of the built app in the simulated phone. One test runs at a time. */
export default defineConfig({
  ...journeys,
  testDir: '.',
  testMatch: '*.bench.ts',
  globalSetup: '../tests/server.ts',
  workers: 1,
  fullyParallel: false,
  timeout: 120_000,
})
