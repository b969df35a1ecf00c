import { readdirSync } from 'node:fs'
import type { Scenario } from './scenario'

const ROOMS = 'tests/adversary'

/** Filters from the command line: parts of the names of scenario, message and fault. */
export const { SCENARIO = '', MESSAGE = '', FAULT = '' } = process.env

/** The scenarios of all rooms, by their names: "room: scenario". */
export async function findScenarios(): Promise<Record<string, Scenario>> {
  const found: [string, Scenario][] = []
  for (const file of readdirSync(ROOMS)) {
    const { default: scenarios }: { default: Record<string, Scenario> } = await import(`../../${ROOMS}/${file}`)
    for (const [name, scenario] of Object.entries(scenarios))
      found.push([`${file.replace('.ts', '')}: ${name}`, scenario])
  }
  return Object.fromEntries(found.filter(([name]) => name.includes(SCENARIO)))
}
