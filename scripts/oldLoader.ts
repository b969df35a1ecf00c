// A script for old web views only. Their loader keeps each file that couldn't be read as a failure for ever. Here it forgets
// these files, so that the next try reads them again.
import 'systemjs/dist/s.min.js'

/** A file and those that it needs. `L` ends when these are read too, and is missing once the file has run. */
interface Load {
  id: string
  L?: Promise<void>
  d: Load[]
}

const { System } = window as unknown as { System: Record<symbol, Record<string, Load>> }
const loads = System[Object.getOwnPropertySymbols(System)[0]]
const loader: { import(...given: unknown[]): Promise<unknown> } = Object.getPrototypeOf(System)

/** Fails if this file, or one that it needs, couldn't be read. */
async function check(load: Load, seen = new Set<Load>()): Promise<void> {
  if (seen.has(load)) return
  seen.add(load)
  await load.L
  await Promise.all((load.d ?? []).map((needed) => check(needed, seen)))
}

const read = loader.import
loader.import = function (...given) {
  const module = read.apply(this, given)
  module.catch(() => {
    for (const load of Object.values(loads)) check(load).catch(() => delete loads[load.id])
  })
  return module
}
