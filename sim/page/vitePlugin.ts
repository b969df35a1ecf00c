import type { Plugin } from 'vite'

/** Runs before any script of the app, when the page that holds it plays the phone. */
export const attachLine = '<script>parent.phone?.attach(window)</script>'

/** In development the phone stands at "/", and the app, in its screen, at "/index.html". */
export const simulatedPhone = (): Plugin => ({
  name: 'simulated-phone',
  apply: 'serve',
  configureServer({ middlewares }) {
    middlewares.use((request, _, next) => {
      request.url = request.url?.replace(/^\/(?=\?|$)/, '/sim/page/index.html')
      next()
    })
  },
  transformIndexHtml: {
    order: 'pre',
    handler: (html, { path }) => (path === '/index.html' ? html.replace('<head>', `<head>${attachLine}`) : html),
  },
})
