import { spawn } from 'node:child_process'

const seconds = (since) => `${Math.round((Date.now() - since) / 1000)} s`

/** The output of checks that have failed. It is printed at the end, where it is found at once. */
const failures = []

/** Runs a script of package.json in the background. */
const check = (script) =>
  new Promise((resolve) => {
    const start = Date.now()
    const output = []
    const running = spawn(`npm run --silent ${script}`, { shell: true, stdio: ['ignore', 'pipe', 'pipe'] })
    running.stdout.on('data', (text) => output.push(text))
    running.stderr.on('data', (text) => output.push(text))
    running.on('close', (code) => {
      console.log(`${code === 0 ? '✓' : '✗'} ${script}, ${seconds(start)}`)
      if (code !== 0) failures.push(Buffer.concat(output).toString())
      resolve(code === 0)
    })
  })

/** Runs a script with its output. */
const watch = (script) =>
  new Promise((resolve) => {
    const running = spawn(`npm run --silent ${script}`, { shell: true, stdio: 'inherit' })
    running.on('close', (code) => resolve(code === 0))
  })

const start = Date.now()
// The unit tests take longest of these. While the last ones run, the browser can already start.
const unit = check('unit')
const checked = await Promise.all(['types', 'types:tests', 'style', 'build'].map(check))
const screensPassed = checked.every(Boolean) && (await watch('screens'))
const passed = (await unit) && screensPassed
for (const output of failures) console.log(output)
console.log(`${passed ? 'All passed' : 'Failed'} after ${seconds(start)}.`)
process.exitCode = passed ? 0 : 1
