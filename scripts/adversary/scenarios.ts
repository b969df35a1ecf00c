import { readdirSync } from 'node:fs'
import type { Scenario } from './scenario'

const ROOMS = 'tests/adversary'

/** Filters from the command line: parts of the names of scenario, message and fault. */
export const { SCENARIO = '', MESSAGE = '', FAULT = '' } = process.env

/** The scenarios of all rooms, by their names: "room: scenario". */
export async function findScenarios(): Promise<Record<string, Scenario>> {
  const found: Record<string, Scenario> = {}
  for (const file of readdirSync(ROOMS)) {
    const { default: scenarios }: { default: Record<string, Scenario> } = await import(`../../${ROOMS}/${file}`)
    const nameOf = (name: string) => (name.includes(': ') ? name : `${file.replace('.ts', '')}: ${name}`)
    for (const [name, { like, ...scenario }] of Object.entries(scenarios))
      found[nameOf(name)] = { ...scenario, ...(like && { like: nameOf(like) }) }
  }
  for (const { like } of Object.values(found))
    if (like && !found[like]) throw new Error(`No scenario is named “${like}”.`)
  return Object.fromEntries(Object.entries(found).filter(([name]) => name.includes(SCENARIO)))
}
