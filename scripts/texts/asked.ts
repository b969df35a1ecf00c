import { readdirSync, readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

/** The server names its sounds by the keys of their titles. */
const SOUND = /^(Sleeping_music_\d+|music_list_\d+|default_\w+_music_name)$/

const found = (code: string, part: RegExp) => [...code.matchAll(part)].map(([, text]) => text)

/**
 * Tells which texts a program may ask for: those whose keys stand in it as words, and those whose keys it puts together,
 * as in `last_${name}`. One too many costs a few bytes, one too few would leave a key on the screen.
 */
export function askedBy(program: string) {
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

/** All code of the app. */
export function readProgram() {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' })
  const own = files.filter((file) => /\.(ts|vue)$/.test(file) && !file.endsWith('.test.ts'))
  return own.map((file) => readFileSync(`src/${file}`, 'utf8')).join('\n')
}

/**
 * Leaves out of the catalogues what no screen asks for: half of them. With `?unasked` a catalogue holds just that; its other
 * texts are empty, so that all keys keep their order. While somebody works on the app the catalogues are whole, since a new
 * screen may ask for anything.
 */
export function splitCatalogues(): Plugin {
  let isAsked = (_key: string) => true
  return {
    name: 'split-catalogues',
    enforce: 'pre',
    configResolved({ command }) {
      if (command === 'build') isAsked = askedBy(readProgram())
    },
    transform: {
      filter: { id: /i18n\/\w+\.json(\?unasked)?$/ },
      handler(catalogue, id) {
        const texts = Object.entries<string>(JSON.parse(catalogue))
        const json = (part: [string, string][]) => JSON.stringify(Object.fromEntries(part))
        if (!id.endsWith('?unasked')) return json(texts.filter(([key]) => isAsked(key)))
        return `export default ${json(texts.map(([key, text]) => [key, isAsked(key) ? '' : text]))}`
      },
    },
  }
}
