// Runs before anything is installed, so it needs Node alone.
import { execSync } from 'node:child_process'
import { statSync } from 'node:fs'

const changed = (file) => statSync(file, { throwIfNoEntry: false })?.mtimeMs ?? 0

if (changed('package-lock.json') > changed('node_modules/.package-lock.json')) {
  console.log('Installing what the lock file names …')
  execSync('npm ci --no-audit --no-fund', { stdio: 'inherit' })
}

// What the tests need besides the packages stands in one of them.
if (process.argv.includes('browser')) await import('./browser.js').then(({ ensureBrowser }) => ensureBrowser())
