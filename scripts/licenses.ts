import { readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

/** Texts that the build doesn't find by itself: of libraries only for old web views, and of parts of a library. */
const others = {
  'core-js (MIT)': 'core-js/LICENSE',
  'systemjs (MIT)': 'systemjs/LICENSE',
  'Notice of echarts': 'echarts/NOTICE',
  'd3, in parts of echarts (BSD-3-Clause)': 'echarts/licenses/LICENSE-d3',
}

const sectionOf = ([title, file]: [string, string]) =>
  `\n## ${title}\n\n${readFileSync(`node_modules/${file}`, 'utf8').trim()}\n`

/** Adds them to the file with the licences of all other libraries. */
export const completeLicenses = (fileName: string): Plugin => ({
  name: 'complete-licenses',
  apply: 'build',
  enforce: 'post',
  generateBundle: {
    order: 'post',
    handler(_, bundle) {
      const licenses = bundle[fileName]
      if (licenses?.type === 'asset') licenses.source += Object.entries(others).map(sectionOf).join('')
    },
  },
})
