/*
 * Merges a translator's file into one language's two catalogues, or without a file lists the
 * missing texts. Both folders are read into one object, accepted additions overwrite it, and the
 * English catalogues decide which folder each key is written to. Refused texts set the exit code
 * to 1, but the accepted ones are still written.
 */
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { findFaults } from './check.js'

// npm run texts -- de new.json    adds the texts of a translator: {"ok": "Ok", ...}
// npm run texts -- de             lists the missing texts
const [language, file] = process.argv.slice(2)
const folders = ['src/i18n/', 'src/i18n/supplement/']

const read = (path) => (existsSync(path) ? JSON.parse(readFileSync(path, 'utf8')) : {})
const english = folders.map((folder) => read(`${folder}en_us.json`))
const whole = Object.assign({}, ...english)

const texts = Object.assign({}, ...folders.map((folder) => read(`${folder}${language}.json`)))
const added = file ? read(file) : {}
const faults = findFaults(language, added, whole, texts)
// A refused text leaves an earlier translation in place. Without one, its key counts as missing
// below.
for (const [key, text] of Object.entries(added)) if (!faults[key]) texts[key] = text

// Written in the order of the English catalogue.
for (const [place, folder] of folders.entries()) {
  // Keys that this folder's English catalogue lacks are dropped when the file is rewritten.
  const own = Object.keys(english[place]).filter((key) => key in texts)
  const written = JSON.stringify(Object.fromEntries(own.map((key) => [key, texts[key]])), null, 2)
  if (file && own.length) writeFileSync(`${folder}${language}.json`, `${written}\n`)
}

const missing = Object.keys(whole).filter((key) => !(key in texts))
if (!file) {
  const notes = Object.assign({}, ...Object.values(read('docs/languages/notes.json')))
  for (const key of missing) console.log([key, whole[key], notes[key]].filter(Boolean).join(' | '))
}
for (const [key, fault] of Object.entries(faults)) console.error(`refused: ${key} ${fault}`)
console.log(`${language}: ${Object.keys(texts).length} texts, ${missing.length} missing`)
process.exitCode = Object.keys(faults).length ? 1 : 0
