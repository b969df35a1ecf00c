import { readdirSync, readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

/** The server sends the keys of its sounds' titles, so they don't appear in the code. */
const SOUND = /^(Sleeping_music_\d+|music_list_\d+|default_\w+_music_name)$/

const found = (code: string, part: RegExp) => [...code.matchAll(part)].map(([, text]) => text)

/**
 * Finds the texts that a program may use: those whose keys appear in it as words, and those whose keys it joins from
 * parts, as in `last_${name}`. It may find too many, which costs a few bytes. One too few would show a key on the
 * screen.
 */
export function textsUsedBy(program: string) {
  const words = new Set(program.match(/\w+/g))
  const beginnings = found(program, /(\w{3,})(?:\$\{|['"`] \+)/g)
  const endings = found(program, /(?:\}|\+ ['"`])(\w{3,})/g)
  return (key: string) =>
    words.has(key) ||
    (/\W/.test(key) && program.includes(key)) ||
    SOUND.test(key) ||
    beginnings.some((part) => key.startsWith(part)) ||
    endings.some((part) => key.endsWith(part))
}

/** The whole code of the app. */
export function readProgram() {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' })
  const own = files.filter((file) => /\.(ts|vue)$/.test(file) && !file.endsWith('.test.ts'))
  return own.map((file) => readFileSync(`src/${file}`, 'utf8')).join('\n')
}

/**
 * Removes the texts from the catalogues that no screen uses, which is half of them. With `?unused` a catalogue
 * contains just those. Its other texts are empty, so that all keys keep their order. The development server keeps the
 * catalogues complete, since a new screen may need any text.
 */
export function splitCatalogues(): Plugin {
  let isUsed = (_key: string) => true
  return {
    name: 'split-catalogues',
    enforce: 'pre',
    configResolved({ command }) {
      if (command === 'build') isUsed = textsUsedBy(readProgram())
    },
    transform: {
      filter: { id: /i18n\/\w+\.json(\?unused)?$/ },
      handler(catalogue, id) {
        const texts = Object.entries<string>(JSON.parse(catalogue))
        const json = (part: [string, string][]) => JSON.stringify(Object.fromEntries(part))
        const code = id.endsWith('?unused')
          ? `export default ${json(texts.map(([key, text]) => [key, isUsed(key) ? '' : text]))}`
          : json(texts.filter(([key]) => isUsed(key)))
        // Texts need no source map.
        return { code, map: { mappings: '' } }
      },
    },
  }
}
