import { readdirSync } from 'node:fs'
import type { Road } from './road'

const ROOMS = 'tests/adversary'

/** What was asked for on the command line: a part of the road's name, of the message's, of the kind of fault. */
export const { ROAD = '', MESSAGE = '', FAULT = '' } = process.env

/** The roads of all rooms, by names that begin with the room's. */
export async function findRoads(): Promise<Record<string, Road>> {
  const found: [string, Road][] = []
  for (const file of readdirSync(ROOMS)) {
    const { default: roads }: { default: Record<string, Road> } = await import(`../../${ROOMS}/${file}`)
    for (const [name, road] of Object.entries(roads)) found.push([`${file.replace('.ts', '')}: ${name}`, road])
  }
  return Object.fromEntries(found.filter(([name]) => name.includes(ROAD)))
}
