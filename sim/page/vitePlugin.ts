import type { Plugin } from 'vite'

/** Connects the app to the simulated phone around it. It has to run before all scripts of the app. */
export const attachLine = '<script>parent.phone?.attach(window)</script>'

/** The development server shows the phone at "/". The app in its screen is at "/index.html". */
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
