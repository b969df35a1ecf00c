// Runs before the packages are installed, so it can use only Node's own modules.
import { execSync } from 'node:child_process'
import { statSync } from 'node:fs'

const changed = (file) => statSync(file, { throwIfNoEntry: false })?.mtimeMs ?? 0

if (changed('package-lock.json') > changed('node_modules/.package-lock.json')) {
  console.log('Installing what the lock file names …')
  execSync('npm ci --no-audit --no-fund', { stdio: 'inherit' })
}

// Loaded only now, because it needs an installed package.
if (process.argv.includes('browser')) await import('./browser.js').then(({ ensureBrowser }) => ensureBrowser())
