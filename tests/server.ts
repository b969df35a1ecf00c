import { readdirSync, readFileSync } from 'node:fs'
import { createServer } from 'node:http'
import { extname, join } from 'node:path'
import vue from '@vitejs/plugin-vue'
import { build, type Rolldown } from 'vite'
import { attachLine } from '../sim/page/vitePlugin'

const PHONE_PAGE = 'sim/page/index.html'

const types: Record<string, string> = {
  '.html': 'text/html',
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.svg': 'image/svg+xml',
  '.json': 'application/json',
}

type File = readonly [path: string, content: string | Uint8Array]

/** Reads all files at the start, so that a later build doesn't change the app during the journeys. */
function readApp(folder: string): File[] {
  const files = readdirSync(folder, { recursive: true, withFileTypes: true }).filter((entry) => entry.isFile())
  return files.map(({ parentPath, name }) => {
    const file = join(parentPath, name)
    return [file.slice(folder.length), readFileSync(file)]
  })
}

/** Builds the simulated phone. It is never written to the app's `dist/`. */
async function buildPhone(): Promise<File[]> {
  const { output } = (await build({
    configFile: false,
    logLevel: 'error',
    base: '/phone/',
    publicDir: false,
    plugins: [vue()],
    build: { write: false, rolldownOptions: { input: PHONE_PAGE } },
  })) as Rolldown.RolldownOutput
  return output.map((file) => [`/phone/${file.fileName}`, file.type === 'chunk' ? file.code : file.source])
}

/** The released files of the app. Only its page gets the line that attaches the phone. */
async function collectFiles() {
  const files = new Map([...readApp(process.env.DIST ?? 'dist'), ...(await buildPhone())])
  files.set('/index.html', String(files.get('/index.html')).replace('<head>', `<head>${attachLine}`))
  files.set('/', files.get(`/phone/${PHONE_PAGE}`) ?? '')
  return files
}

/** Serves the built app in the simulated phone while the journeys run. */
export default async function serve() {
  const files = await collectFiles()
  const server = createServer((request, response) => {
    const path = new URL(request.url ?? '/', 'http://phone').pathname
    const file = files.get(path)
    const headers = { 'Content-Type': types[extname(path)] ?? 'text/html', 'Cache-Control': 'max-age=3600' }
    response.writeHead(file ? 200 : 404, headers).end(file)
  })
  await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening))
  const address = server.address()
  if (address && typeof address === 'object') process.env.PHONE = `http://127.0.0.1:${address.port}/`
  return () => server.close()
}
