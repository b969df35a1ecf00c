import { readdirSync } from 'node:fs'
import { resolve } from 'node:path'
import { gzipSync } from 'node:zlib'
import type { Plugin, Rolldown } from 'vite'

/** A catalogue, or its supplement, with the code of the language. */
const catalogue = /i18n\/(?:supplement\/)?(\w+)\.json$/

/**
 * The modules that each start loads, with all that they import. For a pattern the largest matching file counts, since
 * only one is loaded.
 */
const start = ['src/main.ts', catalogue]

const home = [...start, 'src/app/tabs.ts']

type Module = string | RegExp

interface FirstLoad {
  limit: number
  brings: Module[]
  /** The modules that are loaded already. */
  after?: Module[]
}

/** The limits for what a phone loads before it can show a page: compressed bytes, in the largest language. */
export const firstLoads: Record<'start board' | 'home tab' | 'report', FirstLoad> = {
  'start board': { limit: 110_000, brings: start },
  'home tab': { limit: 180_000, brings: home },
  report: { limit: 230_000, brings: ['src/reports/ReportPage.vue', 'src/reports/charts/library.ts'], after: home },
}

export const compressedSize = (content: string | Uint8Array) => gzipSync(content).length

type Bundle = Rolldown.OutputBundle

const sizeOf = (file: Bundle[string]) => compressedSize(file.type === 'chunk' ? file.code : file.source)

function chunkOf(module: Module, bundle: Bundle) {
  const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
  const fitting = chunks.filter(({ moduleIds }) =>
    moduleIds.some((id) => (typeof module === 'string' ? id.endsWith(module) : module.test(id))),
  )
  if (!fitting.length) throw new Error(`No chunk contains ${module}, which is needed to measure the first loads.`)
  const sizes = fitting.map(sizeOf)
  return fitting[sizes.indexOf(Math.max(...sizes))]
}

/** The files of a chunk and of all its static imports. */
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

function loadedBytes({ brings, after }: FirstLoad, bundle: Bundle) {
  const known = after ? filesWith(after, bundle) : new Set()
  const files = [...filesWith(brings, bundle)].filter((name) => !known.has(name))
  return files.reduce((sum, name) => sum + sizeOf(bundle[name]), 0)
}

type Modules = Pick<Rolldown.PluginContext, 'getModuleInfo'>

/** A module and all its static imports. */
function modulesFrom(id: string, modules: Modules, found = new Set<string>()) {
  if (found.has(id)) return found
  found.add(id)
  for (const imported of modules.getModuleInfo(id)?.importedIds ?? []) modulesFrom(imported, modules, found)
  return found
}

/** Puts these modules and their imports into one file, except for those that a group with a higher priority has. */
const fileWith = (name: string, priority: number, brings: string[]) => {
  let found: Set<string> | undefined
  return {
    name(id: string, modules: Modules) {
      found ??= new Set(brings.flatMap((file) => [...modulesFrom(resolve(file), modules)]))
      return found.has(id) ? name : null
    },
    debugName: name,
    priority,
  }
}

const fileOfLanguage = {
  name: (id: string) => catalogue.exec(id)?.[1] ?? null,
  debugName: 'language',
  priority: 1,
}

const families = readdirSync('src/devices/families', { recursive: true, encoding: 'utf8' })
  .filter((file) => /\bcontrols\.ts$/.test(file))
  .map((file) => `src/devices/families/${file}`)

/** All screens of a folder are loaded together, with the first of them that the user opens. */
const fileOfRoom = {
  name: (id: string) =>
    /src\/(account\/\w+|binding|control|device-admin|home|sign-in)\//.exec(id)?.[1].replace('/', '-') ?? null,
  debugName: 'room',
}

/** What several rooms need and the tabs don't. It needs a file of its own, so that no room loads another one. */
const common = {
  name: 'common',
  test: /src\/(account\/\w+\.vue|(ui|people|platform)\/(?!server))/,
  priority: 1,
  includeDependenciesRecursively: false,
}

/** Joins modules so that the home tab needs only a few files: a request costs more time than some unneeded bytes. */
export const firstFiles = [
  fileWith('start', 3, ['src/main.ts']),
  fileWith('tabs', 2, [
    'src/app/tabs.ts',
    'src/ui/useLoginFromAddress.ts',
    'src/sign-in/userData.ts',
    'src/sign-in/renewLogin.ts',
  ]),
  fileWith('devices', 1, families),
  // These have large libraries.
  fileWith(
    'wheels',
    2,
    ['BirthdayWheels', 'TimePicker', 'WheelSheet'].map((name) => `src/ui/components/${name}.vue`),
  ),
  fileWith('markup', 2, ['src/ui/components/ServerMarkup.vue']),
  fileOfLanguage,
  common,
  fileOfRoom,
]

/**
 * The charts' library is loaded before somebody opens a report. With this line at its top a browser that knows it
 * compiles the file then, not at the tap.
 */
export const compileAtOnce = ({ name }: { name: string }) => (name === 'library' ? '//# allFunctionsCalledOnLoad' : '')

/** Reports after each build how much the first screens load. The build fails when it is more than the limit. */
export const watchFirstLoads = (): Plugin => ({
  name: 'first-loads',
  apply: 'build',
  writeBundle: {
    order: 'post',
    sequential: true,
    handler(_, bundle) {
      // Old web views have scripts of their own, without a page.
      if (!bundle['index.html']) return
      for (const [page, load] of Object.entries(firstLoads)) {
        const { limit } = load
        const bytes = loadedBytes(load, bundle)
        const line = `for the ${page}: ${(bytes / 1000).toFixed(1)} kB compressed (limit ${limit / 1000} kB)`
        if (bytes > limit) this.error(`Too many bytes ${line}`)
        this.info(line)
      }
    },
  },
})
