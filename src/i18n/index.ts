import { Locale as VantLocale } from 'vant/es/locale'
import { local } from '../platform/storage/local'
import { type Language, type Locale, languages, localeOf } from './languages'
import { otherNames } from './otherNames'

export type { Locale }
export type TextValues = Partial<Record<'value' | 'value1' | 'value2' | 'value3', string | number>>
type Texts = Record<string, string>

const catalogues = import.meta.glob<Texts>('./*.json', { import: 'default' })
/** Further texts of the app, which the catalogue doesn't have. */
const supplements = import.meta.glob<Texts>('./supplement/*.json', { import: 'default' })

let active: Locale = 'en-us'
let texts: Texts = {}

function fileOf(locale: Locale) {
  const { code, catalogue = code }: Language = languages[locale]
  return `${catalogue}.json`
}

/** Sets the language of this run: the phone app's ("zh-cn", "de"), else the web view's first. */
export async function loadTexts(language: string | undefined) {
  active = localeOf(language || navigator.languages[0] || navigator.language)
  local.set('copyinfo_language', languages[active].code)
  // The web view needs it to draw characters that Chinese and Japanese share.
  document.documentElement.lang = active
  const { components }: Language = languages[active]
  const [catalogue, supplement, words] = await Promise.all([
    catalogues[`./${fileOf(active)}`](),
    supplements[`./supplement/${fileOf(active)}`](),
    components?.(),
  ])
  // Without a prototype, since names from the server are looked up too: "constructor" must not find anything.
  texts = Object.assign(Object.create(null), catalogue, supplement)
  for (const [name, key] of Object.entries(otherNames)) texts[name] = texts[key]
  if (words) VantLocale.use(active, words.default)
}

/** The locale, in the form that the server and the lamps expect. */
export const locale = () => active

/** A number in the form of the language: "2.4", or "2,4". */
export const decimal = (value: number) => value.toLocaleString(active)

function lookUp(key: string | number, values: TextValues | undefined, written: (value: string) => string) {
  const text = texts[key]
  if (text === undefined) return written(String(key))
  if (!values) return text
  return text.replace(/\{(value[123]?)\}/g, (_, name: keyof TextValues) => written(String(values[name] ?? '')))
}

const entities: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' }
const escapeMarkup = (value: string) => value.replace(/[&<>"']/g, (character) => entities[character])

/** The text of a key as plain text. An unknown key is returned unchanged. */
export const t = (key: string | number, values?: TextValues) => lookUp(key, values, (value) => value)

/**
 * The text of a key as markup. Values, and unknown keys, are escaped. A path such as "Settings>Notification>…" may
 * break after each step.
 */
export const tMarkup = (key: string | number, values?: TextValues) =>
  lookUp(key, values, escapeMarkup).replace(/>(?=\p{L})/gu, '><wbr>')
