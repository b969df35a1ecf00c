import { readdirSync, readFileSync } from 'node:fs'
import { createServer } from 'node:http'
import { extname, join } from 'node:path'
import vue from '@vitejs/plugin-vue'
import { build } from 'vite'
import { attachLine } from '../sim/page/vitePlugin'

const SIMULATOR = 'node_modules/.cache/simulator'
const PHONE_PAGE = 'sim/page/index.html'

const types: Record<string, string> = {
  '.html': 'text/html',
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.svg': 'image/svg+xml',
  '.json': 'application/json',
}

/** Read at once, so that a later build doesn't change the app under a running journey. */
function readFiles(folder: string, base = '/') {
  const names = readdirSync(folder, { recursive: true, withFileTypes: true }).filter((entry) => entry.isFile())
  return names.map(({ parentPath, name }): [string, Buffer] => {
    const file = join(parentPath, name)
    return [base + file.slice(folder.length + 1), readFileSync(file)]
  })
}

/** The phone is built apart from the app, whose files stay as they are but for the line that attaches the phone. */
async function collectFiles() {
  await build({
    configFile: false,
    logLevel: 'error',
    base: '/phone/',
    publicDir: false,
    plugins: [vue()],
    build: { outDir: SIMULATOR, emptyOutDir: true, rolldownOptions: { input: PHONE_PAGE } },
  })
  const files = new Map([...readFiles(process.env.DIST ?? 'dist'), ...readFiles(SIMULATOR, '/phone/')])
  const app = String(files.get('/index.html'))
  files.set('/index.html', Buffer.from(app.replace('<head>', `<head>${attachLine}`)))
  files.set('/', files.get(`/phone/${PHONE_PAGE}`) as Buffer)
  return files
}

/** Hands out the built app in the simulated phone while the journeys run. */
export default async function serve() {
  const files = await collectFiles()
  const server = createServer((request, response) => {
    const path = new URL(request.url ?? '/', 'http://phone').pathname
    const file = files.get(path)
    response.writeHead(file ? 200 : 404, { 'Content-Type': types[extname(path)] ?? 'text/html' }).end(file)
  })
  await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening))
  const address = server.address()
  if (address && typeof address === 'object') process.env.PHONE = `http://127.0.0.1:${address.port}/`
  return () => server.close()
}
