import { execSync, spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { chromium } from '@playwright/test'

const INSTALLED = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome']
const isRoot = process.getuid?.() === 0
const runs = (command) => spawnSync(command, { shell: true, stdio: 'ignore' }).status === 0

/** The browser for the journeys: the one in `CHROMIUM`, an installed one, or the test runner's own. */
export function findBrowser() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  const own = chromium.executablePath()
  const name = INSTALLED.find((name) => runs(`command -v ${name}`))
  if (name) return execSync(`command -v ${name}`, { encoding: 'utf8' }).trim()
  return existsSync(own) ? own : undefined
}

const INSTALLERS = [
  // This one is several times faster than the test runner's own, and installs all system packages that it needs.
  isRoot && 'apt-get update && apt-get install -y --no-install-recommends chromium-headless-shell fonts-wqy-microhei',
  'npx playwright install chromium-headless-shell',
]

/** Installs a browser if there is none. */
export function ensureBrowser() {
  for (const install of INSTALLERS) {
    if (findBrowser()) return
    if (install) spawnSync(install, { shell: true, stdio: 'inherit' })
  }
  if (findBrowser()) return
  console.error('The journeys need a browser: install Chromium, or name one in the environment variable CHROMIUM.')
  process.exit(1)
}
