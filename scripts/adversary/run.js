import { spawnSync } from 'node:child_process'

// npm run adversary -- [scenario] [message] [fault] [--options of the test runner]
const given = process.argv.slice(2)
const [SCENARIO = '', MESSAGE = '', FAULT = ''] = given.filter((word) => !word.startsWith('-'))
const options = given.filter((word) => word.startsWith('-'))
const { status } = spawnSync('npx', ['playwright', 'test', '--config', 'scripts/adversary.config.ts', ...options], {
  stdio: 'inherit',
  env: { ...process.env, SCENARIO, MESSAGE, FAULT },
  shell: true,
})
process.exit(status ?? 1)
