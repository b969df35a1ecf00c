import { readdirSync, readFileSync } from 'node:fs'
import type { FrameLocator, Locator, Page } from '@playwright/test'
import { copyInfo } from '../../sim/server/productNames'

type Texts = Record<string, string>

const FOLDERS = ['src/i18n', 'src/i18n/supplement']
const read = (file: string): Texts => JSON.parse(readFileSync(file, 'utf8'))
const textsOf = (code: string): Texts => Object.assign({}, ...FOLDERS.map((folder) => read(`${folder}/${code}.json`)))

const codes = readdirSync(FOLDERS[1]).map((file) => file.replace('.json', ''))

/** About how long a text is on the screen: Chinese characters are twice as wide. */
const widthOf = (text: string) => text.replace(/[\u3000-\uffef]/g, '..').length

/** A made-up language that says everything in the longest way. */
function longestTexts(): Texts {
  const all = codes.map(textsOf)
  const longest = (key: string) => all.map((texts) => texts[key]).reduce((a, b) => (widthOf(b) > widthOf(a) ? b : a))
  return Object.fromEntries(Object.keys(all[0]).map((key) => [key, longest(key)]))
}

const escapePattern = (text: string) => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')

/** Finds by their English texts what a screen says in another language. */
function translator(texts: Texts, products: Texts) {
  const english = { ...copyInfo().en_us, ...textsOf('en_us') }
  const pairs = Object.entries({ ...products, ...texts }).map(([key, own]) => [english[key], own] as const)
  const named = (text: string) => pairs.find(([word]) => word === text)?.[1] ?? text

  /** With what the English text has filled in: "Rebooting Smart Mattress …". */
  function filled(text: string) {
    return pairs.flatMap(([word, own]) => {
      if (!word.includes('{value')) return []
      const pattern = escapePattern(word).replace(/\\\{value\d?\\\}/g, '(.+)')
      const values = new RegExp(`^${pattern}$`).exec(text)?.slice(1).map(named)
      return values ? [own.replace(/\{value\d?\}/g, () => values.shift() ?? values[0] ?? '')] : []
    })
  }

  return (wanted: string | RegExp, exact: boolean): RegExp => {
    const fits = (test: (word: string) => boolean) => pairs.filter(([word]) => test(word)).map(([, own]) => own)
    const found =
      typeof wanted === 'string'
        ? [() => fits((word) => word === wanted), () => filled(wanted), () => fits((word) => word.includes(wanted))]
        : [() => fits((word) => wanted.test(word))]
    const own = found.map((find) => find()).find((texts) => texts.length) ?? []
    const source = typeof wanted === 'string' ? escapePattern(wanted) : wanted.source
    const patterns = [
      source,
      ...own.map((text) =>
        escapePattern(text)
          .replace(/\s+/g, '\\s+')
          .replace(/\\\{value\d?\\\}/g, '.*'),
      ),
    ]
    return new RegExp(exact ? `^\\s*(${patterns.join('|')})\\s*$` : patterns.join('|'), exact ? '' : 'i')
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
    ...(name && { name: translate(name, exact) }),
    ...(hasText && { hasText: translate(hasText, false) }),
  })
  const ways: Record<string, (first: string | RegExp, wish?: Wish) => unknown[]> = {
    getByText: (text, wish) => [translate(text, wish?.exact ?? false)],
    getByLabel: (text, wish) => [translate(text, wish?.exact ?? false)],
    getByRole: (role, wish = {}) => [role, wished(wish)],
    locator: (selector, wish = {}) => [selector, wished(wish)],
  }
  return new Proxy(place, {
    get(target, name) {
      const value: unknown = Reflect.get(target, name)
      const way = ways[String(name)]
      if (!way || typeof value !== 'function') return value
      return (first: string | RegExp, wish?: Wish) => readIn(value.apply(target, way(first, wish)), translate)
    },
  })
}

/** Opens the app in a language; `longest` is the made-up one. The lists of screens name what they look for in English. */
export async function speak(language: string, page: Page) {
  const isMadeUp = language === 'longest'
  const texts = isMadeUp ? longestTexts() : textsOf(language)
  const code = isMadeUp ? 'de' : language
  if (isMadeUp) {
    const body = `export default ${JSON.stringify(texts)}`
    await page.route('**/assets/de-*.js', (route) => route.fulfill({ body, contentType: 'text/javascript' }))
  }
  const translate = translator(texts, copyInfo()[code])
  return { language: code.replace('_', '-'), read: (screen: FrameLocator) => readIn(screen, translate) }
}
