import { readdirSync, readFileSync } from 'node:fs'
import type { FrameLocator, Locator, Page } from '@playwright/test'
import { copyInfo } from '../../sim/server/productNames'
import { readProgram, textsUsedBy } from '../texts/used'

type Texts = Record<string, string>

const FOLDERS = ['src/i18n', 'src/i18n/supplement']
const read = (file: string): Texts => JSON.parse(readFileSync(file, 'utf8'))
const textsOf = (code: string): Texts => Object.assign({}, ...FOLDERS.map((folder) => read(`${folder}/${code}.json`)))

const codes = readdirSync(FOLDERS[1]).map((file) => file.replace('.json', ''))

/** The approximate width of a text: Chinese characters are twice as wide. */
const widthOf = (text: string) => text.replace(/[\u3000-\uffef]/g, '..').length

/** A made-up language with the longest translation of each text. */
function longestTexts(): Texts {
  const all = codes.map(textsOf)
  const longest = (key: string) => all.map((texts) => texts[key]).reduce((a, b) => (widthOf(b) > widthOf(a) ? b : a))
  const keys = Object.keys(all[0]).filter(textsUsedBy(readProgram()))
  return Object.fromEntries(keys.map((key) => [key, longest(key)]))
}

/**
 * A pattern that finds a text on the screen. There it may have other hyphens and brackets, and line ends for blanks.
 */
const patternOf = (text: string) =>
  text
    .replace(/[.*+?^${}()|[\]\\]/g, '\\$&')
    .replace(/-/g, '.')
    .replace(/\s*\\\(/g, '\\s*[(（]')
    .replace(/\\\)/g, '[)）]')
    .replace(/\s+/g, '\\s+')

/** The parts of a text between its tags and placeholders. */
const partsOf = (text: string) => text.split(/<.*?>|\{value\d?\}/).filter((part) => /\p{Letter}/u.test(part))

/** Makes a function that finds the translation of an English text. */
function translator(own: Texts, products: Texts) {
  const pairsOf = (english: Texts, own: Texts) => Object.keys(own).map((key) => [english[key], own[key]] as const)
  const pairs = [...pairsOf(textsOf('en_us'), own), ...pairsOf(copyInfo().en_us, products)]
  const named = (text: string) => pairs.find(([word]) => word === text)?.[1] ?? text

  /** Translations of texts with a filled-in value: "Updating Smart Mattress Firmware ..." */
  const filled = (text: string) =>
    pairs.flatMap(([word, own]) => {
      const pattern = patternOf(word).replace(/\\\{value\d?\\\}/g, '.+')
      return word.includes('{value') && new RegExp(`^${pattern}$`).test(text) ? partsOf(own) : []
    })

  /** Translates a text that is joined from several: "Left (Me)". */
  const joined = (text: string) => text.replace(/[^()·]+/g, (part) => part.replace(part.trim(), named))

  const where = (fits: (word: string) => boolean) => pairs.filter(([word]) => fits(word)).map(([, text]) => text)

  /** All possible translations, the most likely first. */
  const translations = (wanted: string) => [
    where((word) => word === wanted),
    filled(wanted),
    where((word) => word.includes(wanted)).flatMap(partsOf),
    [joined(wanted)],
  ]

  return (wanted: string | RegExp, place: 'whole' | 'first' | 'anywhere') => {
    const found =
      wanted instanceof RegExp
        ? where((word) => wanted.test(word)).flatMap(partsOf)
        : translations(wanted).find((texts) => texts.length)
    // Numbers are not translated.
    if (!found?.length || !/\p{Letter}/u.test(String(wanted))) return wanted
    // The simulated world stays English, for example the name of the network "Home".
    const english = wanted instanceof RegExp ? wanted.source : patternOf(wanted)
    const patterns = [...found.map(patternOf), english].join('|')
    return new RegExp({ whole: `^\\s*(${patterns})\\s*$`, first: `^\\s*(${patterns})`, anywhere: patterns }[place], 'i')
  }
}

type Translate = ReturnType<typeof translator>
interface Options {
  name?: string | RegExp
  hasText?: string | RegExp
  exact?: boolean
}

/** Wraps a locator so that the English texts in its queries are translated. */
function readIn<Place extends FrameLocator | Locator>(place: Place, translate: Translate): Place {
  const translated = ({ name, hasText, exact = false, ...others }: Options) => ({
    ...others,
    ...(name && { name: translate(name, exact ? 'whole' : 'anywhere') }),
    // The text of a row begins with its name.
    ...(hasText && { hasText: translate(hasText, 'first') }),
  })
  const queries: Record<string, (first: string | RegExp, options?: Options) => unknown[]> = {
    getByText: (text, options) => [translate(text, options?.exact ? 'whole' : 'anywhere')],
    getByLabel: (text, options) => [translate(text, options?.exact ? 'whole' : 'anywhere')],
    getByRole: (role, options = {}) => [role, translated(options)],
    locator: (selector, options = {}) => [selector, translated(options)],
  }
  return new Proxy(place, {
    get(target, name) {
      const value: unknown = Reflect.get(target, name)
      // `hasOwn`, because expectations also call `toString`.
      const query = Object.hasOwn(queries, name) && queries[String(name)]
      if (!query || typeof value !== 'function') return value
      return (first: string | RegExp, options?: Options) =>
        readIn(value.apply(target, query(first, options)), translate)
    },
  })
}

/** Prepares a language for the walk through the screens, whose queries are in English. `longest` is the made-up one. */
export function prepareLanguage(language: string) {
  const isMadeUp = language === 'longest'
  const texts = isMadeUp ? longestTexts() : textsOf(language)
  const code = isMadeUp ? 'de' : language
  const translate = translator(texts, copyInfo()[code])
  return {
    language: code.replace('_', '-'),
    read: (screen: FrameLocator) => readIn(screen, translate),
    /** The made-up language replaces the German catalogue. */
    async teach(page: Page) {
      if (!isMadeUp) return
      await page.route('**/assets/de-*.js', async (route) => {
        const response = await route.fetch()
        const code = await response.text()
        const body = code.replace(/JSON\.parse\(`(\\.|[^`\\])*`\)/g, () => JSON.stringify(texts))
        await route.fulfill({ response, body })
      })
    },
  }
}
