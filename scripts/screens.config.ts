import { defineConfig } from '@playwright/test'
import journeys from '../playwright.config'
import fit from './fit.config'

const { testDir, testMatch, use, projects = [] } = fit
const tests = { testDir: '../tests', testMatch: '*.spec.ts' }

/** All journeys and the fit of the texts in one run. What takes longest starts first. */
export default defineConfig({
  ...journeys,
  globalSetup: '../tests/server.ts',
  reporter: [['list'], ['./look/report.ts']],
  projects: [
    { ...tests, name: 'fifty rounds', grep: /@long/ },
    ...projects.map((phone) => ({ testDir, testMatch, ...phone, use: { ...use, ...phone.use } })),
    { ...tests, name: 'journeys', grepInvert: /@long/ },
  ],
})
