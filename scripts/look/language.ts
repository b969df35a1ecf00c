import { readdirSync, readFileSync } from 'node:fs'
import type { FrameLocator, Locator, Page } from '@playwright/test'
import { copyInfo } from '../../sim/server/productNames'
import { askedBy, readProgram } from '../texts/asked'

type Texts = Record<string, string>

const FOLDERS = ['src/i18n', 'src/i18n/supplement']
const read = (file: string): Texts => JSON.parse(readFileSync(file, 'utf8'))
const textsOf = (code: string): Texts => Object.assign({}, ...FOLDERS.map((folder) => read(`${folder}/${code}.json`)))

const codes = readdirSync(FOLDERS[1]).map((file) => file.replace('.json', ''))

/** About how long a text is on the screen: Chinese characters are twice as wide. */
const widthOf = (text: string) => text.replace(/[\u3000-\uffef]/g, '..').length

/** A made-up language that says everything in the longest way. It has the texts that an app brings at its start. */
function longestTexts(): Texts {
  const all = codes.map(textsOf)
  const longest = (key: string) => all.map((texts) => texts[key]).reduce((a, b) => (widthOf(b) > widthOf(a) ? b : a))
  const keys = Object.keys(all[0]).filter(askedBy(readProgram()))
  return Object.fromEntries(keys.map((key) => [key, longest(key)]))
}

/** Hyphens may keep a name on one line, blanks may be line ends, and brackets wide ones. */
const patternOf = (text: string) =>
  text
    .replace(/[.*+?^${}()|[\]\\]/g, '\\$&')
    .replace(/-/g, '.')
    .replace(/\s*\\\(/g, '\\s*[(（]')
    .replace(/\\\)/g, '[)）]')
    .replace(/\s+/g, '\\s+')

/** What can be found of a text on the screen: the parts between its tags and values. */
const partsOf = (text: string) => text.split(/<.*?>|\{value\d?\}/).filter((part) => /\p{Letter}/u.test(part))

/** Finds by its English text what a screen says in another language. */
function translator(own: Texts, products: Texts) {
  const pairsOf = (english: Texts, own: Texts) => Object.keys(own).map((key) => [english[key], own[key]] as const)
  const pairs = [...pairsOf(textsOf('en_us'), own), ...pairsOf(copyInfo().en_us, products)]
  const named = (text: string) => pairs.find(([word]) => word === text)?.[1] ?? text

  /** Texts with something filled in: "Updating Smart Mattress Firmware ..." */
  const filled = (text: string) =>
    pairs.flatMap(([word, own]) => {
      const pattern = patternOf(word).replace(/\\\{value\d?\\\}/g, '.+')
      return word.includes('{value') && new RegExp(`^${pattern}$`).test(text) ? partsOf(own) : []
    })

  /** "Left (Me)" */
  const joined = (text: string) => text.replace(/[^()·]+/g, (part) => part.replace(part.trim(), named))

  const where = (fits: (word: string) => boolean) => pairs.filter(([word]) => fits(word)).map(([, text]) => text)

  /** Every text that may be meant, the likely ones first. */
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
    // Numbers are the same everywhere.
    if (!found?.length || !/\p{Letter}/u.test(String(wanted))) return wanted
    // Server and surroundings go on speaking English: a network is called "Home" everywhere.
    const english = wanted instanceof RegExp ? wanted.source : patternOf(wanted)
    const patterns = [...found.map(patternOf), english].join('|')
    return new RegExp({ whole: `^\\s*(${patterns})\\s*$`, first: `^\\s*(${patterns})`, anywhere: patterns }[place], 'i')
  }
}

type Translate = ReturnType<typeof translator>
interface Wish {
  name?: string | RegExp
  hasText?: string | RegExp
  exact?: boolean
}

/** The same places, whose English names are looked for in the other language. */
function readIn<Place extends FrameLocator | Locator>(place: Place, translate: Translate): Place {
  const wished = ({ name, hasText, exact = false, ...others }: Wish) => ({
    ...others,
    ...(name && { name: translate(name, exact ? 'whole' : 'anywhere') }),
    // Rows begin with their name.
    ...(hasText && { hasText: translate(hasText, 'first') }),
  })
  const ways: Record<string, (first: string | RegExp, wish?: Wish) => unknown[]> = {
    getByText: (text, wish) => [translate(text, wish?.exact ? 'whole' : 'anywhere')],
    getByLabel: (text, wish) => [translate(text, wish?.exact ? 'whole' : 'anywhere')],
    getByRole: (role, wish = {}) => [role, wished(wish)],
    locator: (selector, wish = {}) => [selector, wished(wish)],
  }
  return new Proxy(place, {
    get(target, name) {
      const value: unknown = Reflect.get(target, name)
      // Every object also has a `toString`, for which an expectation asks.
      const way = Object.hasOwn(ways, name) && ways[String(name)]
      if (!way || typeof value !== 'function') return value
      return (first: string | RegExp, wish?: Wish) => readIn(value.apply(target, way(first, wish)), translate)
    },
  })
}

/** How the app speaks a language: `longest` is the made-up one. The lists of screens name what they look for in English. */
export function learn(language: string) {
  const isMadeUp = language === 'longest'
  const texts = isMadeUp ? longestTexts() : textsOf(language)
  const code = isMadeUp ? 'de' : language
  const translate = translator(texts, copyInfo()[code])
  const body = `export default ${JSON.stringify(texts)}`
  return {
    language: code.replace('_', '-'),
    read: (screen: FrameLocator) => readIn(screen, translate),
    /** The app finds the made-up language where it looks for German. */
    async teach(page: Page) {
      if (!isMadeUp) return
      await page.route('**/assets/de-*.js', (route) => route.fulfill({ body, contentType: 'text/javascript' }))
    },
  }
}
