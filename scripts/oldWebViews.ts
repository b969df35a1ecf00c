import { fileURLToPath } from 'node:url'
import legacy from '@vitejs/plugin-legacy'
import type { Plugin } from 'vite'

/** The oldest web views that the README names. They load classic scripts, which the build adds beside the modules. */
const targets = ['chrome 80', 'ios 14']

/** Their loader, which also reads a file again that couldn't be read before. */
const loader = fileURLToPath(new URL('oldLoader.ts', import.meta.url))

/**
 * Most web views refuse to load modules from a file, and anything with `crossorigin`. Where the first module can't be loaded,
 * the page counts as one in an old web view: it can't set the variable any more by which it knows a current one.
 */
const onRefusal = `Object.defineProperty(window,'__vite_is_modern_browser',{set(){}})`

/** The oldest web views that load the modules. */
const modern = ['chrome105', 'safari16.4']

/** Parts that the plugin adds for Safari 10, and a warning about errors that there are only in some web views. */
const unneeded = /<script nomodule>!function.*<\/script>\s*|console\.warn\("vite[^"]*"\);/g

const ownChanges: Plugin = {
  name: 'old-web-views',
  apply: 'build',
  enforce: 'post',
  config: ({ build }) => void Object.assign(build ?? {}, { target: modern }),
  transformIndexHtml: {
    order: 'post',
    handler: (html) =>
      html
        .replace('<script type="module" crossorigin', `<script type="module" onerror="${onRefusal}"`)
        .replace(/ crossorigin(?=[ >])/g, '')
        .replace(unneeded, ''),
  },
}

/** Lets the built page also run in old web views, and when the phone app opens it as a file. */
export const forAnyWebView = () => [
  legacy({ targets, externalSystemJS: true, additionalLegacyPolyfills: [loader] }),
  ownChanges,
]
