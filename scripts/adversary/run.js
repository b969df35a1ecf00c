import { spawnSync } from 'node:child_process'

// npm run adversary -- [road] [message] [fault] [--options of the test runner]
const given = process.argv.slice(2)
const [ROAD = '', MESSAGE = '', FAULT = ''] = given.filter((word) => !word.startsWith('-'))
const options = given.filter((word) => word.startsWith('-'))
const { status } = spawnSync('npx', ['playwright', 'test', '--config', 'scripts/adversary.config.ts', ...options], {
  stdio: 'inherit',
  env: { ...process.env, ROAD, MESSAGE, FAULT },
  shell: true,
})
process.exit(status ?? 1)
