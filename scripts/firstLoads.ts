import { readdirSync } from 'node:fs'
import { resolve } from 'node:path'
import { gzipSync } from 'node:zlib'
import type { Plugin, Rolldown } from 'vite'

/** What the user's language brings: the catalogue, its supplement, and the words inside Vant's components. */
const language = [/i18n\/\w+\.json$/, /i18n\/supplement\/\w+\.json$/, /vant\/es\/locale\/lang\/[\w-]+\.mjs$/]

/** Modules that every start brings, each with all that it imports. Of those that fit a pattern it is one, the heaviest counts. */
const start = ['src/main.ts', ...language]

const home = [...start, 'src/app/tabs.ts']

type Module = string | RegExp

interface FirstLoad {
  limit: number
  brings: Module[]
  /** What the phone has by then. */
  after?: Module[]
}

/** What a phone fetches until a page stands: compressed, in whatever language. */
export const firstLoads: Record<'start board' | 'home tab' | 'report', FirstLoad> = {
  'start board': { limit: 110_000, brings: start },
  'home tab': { limit: 180_000, brings: home },
  report: { limit: 230_000, brings: ['src/reports/screens.ts', 'src/reports/charts/library.ts'], after: home },
}

export const compressedSize = (content: string | Uint8Array) => gzipSync(content).length

type Bundle = Rolldown.OutputBundle

const sizeOf = (file: Bundle[string]) => compressedSize(file.type === 'chunk' ? file.code : file.source)

function chunkOf(module: Module, bundle: Bundle) {
  const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
  const fitting = chunks.filter(({ moduleIds, facadeModuleId }) =>
    typeof module === 'string' ? moduleIds.some((id) => id.endsWith(module)) : module.test(facadeModuleId ?? ''),
  )
  if (!fitting.length) throw new Error(`No chunk holds ${module}, which the first loads are measured by.`)
  const sizes = fitting.map(sizeOf)
  return fitting[sizes.indexOf(Math.max(...sizes))]
}

/** The chunk's own file and those of all that it imports by itself. */
function filesOf(chunk: Rolldown.OutputChunk, bundle: Bundle, found = new Set<string>()) {
  if (found.has(chunk.fileName)) return found
  found.add(chunk.fileName)
  for (const style of chunk.viteMetadata?.importedCss ?? []) found.add(style)
  for (const name of chunk.imports) filesOf(bundle[name] as Rolldown.OutputChunk, bundle, found)
  return found
}

function filesWith(modules: Module[], bundle: Bundle) {
  return new Set(['index.html', ...modules.flatMap((module) => [...filesOf(chunkOf(module, bundle), bundle)])])
}

function weigh({ brings, after }: FirstLoad, bundle: Bundle) {
  const known = after ? filesWith(after, bundle) : new Set()
  const files = [...filesWith(brings, bundle)].filter((name) => !known.has(name))
  return files.reduce((sum, name) => sum + sizeOf(bundle[name]), 0)
}

type Modules = Pick<Rolldown.PluginContext, 'getModuleInfo'>

/** A module and all that it imports by itself. */
function modulesFrom(id: string, modules: Modules, found = new Set<string>()) {
  if (found.has(id)) return found
  found.add(id)
  for (const imported of modules.getModuleInfo(id)?.importedIds ?? []) modulesFrom(imported, modules, found)
  return found
}

/** One file with what these modules bring. What belongs to an earlier group stays there. */
const fileWith = (name: string, priority: number, brings: string[], fewest = 1) => {
  let sets: Set<string>[] | undefined
  return {
    name(id: string, modules: Modules) {
      sets ??= brings.map((file) => modulesFrom(resolve(file), modules))
      return sets.filter((ids) => ids.has(id)).length >= fewest ? name : null
    },
    debugName: name,
    priority,
  }
}

const families = readdirSync('src/devices/families', { recursive: true, encoding: 'utf8' })
  .filter((file) => /\bcontrols\.ts$/.test(file))
  .map((file) => `src/devices/families/${file}`)

/** A phone asks for a handful of files until the home tab stands: each costs it more than some bytes that it may not need. */
export const firstFiles = [
  fileWith('start', 3, ['src/main.ts']),
  fileWith('tabs', 2, ['src/app/tabs.ts']),
  fileWith('devices', 1, families, 2),
]

/** Tells after each build how much comes before the first screens, and refuses what would be slow. */
export const watchFirstLoads = (): Plugin => ({
  name: 'first-loads',
  apply: 'build',
  writeBundle: {
    order: 'post',
    sequential: true,
    handler(_, bundle) {
      for (const [page, load] of Object.entries(firstLoads)) {
        const { limit } = load
        const bytes = weigh(load, bundle)
        const line = `until the ${page} stands: ${(bytes / 1000).toFixed(1)} kB compressed (limit ${limit / 1000} kB)`
        if (bytes > limit) this.error(`Too much ${line}`)
        this.info(line)
      }
    },
  },
})
