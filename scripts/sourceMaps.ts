import { mkdirSync, rmSync, writeFileSync } from 'node:fs'
import { basename, join } from 'node:path'
import type { Plugin } from 'vite'

/** Puts the source maps into a folder beside the package, since no phone needs them. */
export function sourceMapsIn(folder: string): Plugin {
  return {
    name: 'source-maps',
    apply: 'build',
    configResolved() {
      rmSync(folder, { recursive: true, force: true })
      mkdirSync(folder)
    },
    generateBundle: {
      order: 'post',
      handler(_, bundle) {
        for (const [name, file] of Object.entries(bundle)) {
          if (file.type !== 'asset' || !name.endsWith('.map')) continue
          writeFileSync(join(folder, basename(name)), file.source)
          delete bundle[name]
        }
      },
    },
  }
}
