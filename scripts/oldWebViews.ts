import legacy from '@vitejs/plugin-legacy'
import type { Plugin } from 'vite'

/** The oldest web views that the README names. They load classic scripts, which the build adds beside the modules. */
const targets = ['chrome 80', 'ios 14']

/**
 * Browsers load neither modules nor anything with `crossorigin` from a file. So a page that was opened as a file counts as
 * one in an old web view: the page can't set the variable by which it knows a current one.
 */
const fromFile = `location.protocol=='file:'&&Object.defineProperty(window,'__vite_is_modern_browser',{set(){}})`

/** The oldest web views that load the modules. */
const modern = ['chrome105', 'safari16.4']

/** Parts that the plugin adds for Safari 10, and a warning about errors that there are only in some web views. */
const unneeded = /<script nomodule>!function.*<\/script>\s*|console\.warn\("vite[^"]*"\);/g

const openedAsFile: Plugin = {
  name: 'opened-as-file',
  apply: 'build',
  enforce: 'post',
  config: ({ build }) => void Object.assign(build ?? {}, { target: modern }),
  transformIndexHtml: {
    order: 'post',
    handler: (html) => ({
      html: html.replace(/ crossorigin(?=[ >])/g, '').replace(unneeded, ''),
      tags: [{ tag: 'script', children: fromFile }],
    }),
  },
}

/** Lets the built page also run in old web views, and when the phone app opens it as a file. */
export const forAnyWebView = () => [legacy({ targets }), openedAsFile]
