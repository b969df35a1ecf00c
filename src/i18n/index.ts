import { local } from '../platform/storage/local'
import type english from './en_us.json'
import { type Language, type Locale, languages, localeOf } from './languages'
import { otherNames } from './otherNames'
import type more from './supplement/en_us.json'

export type { Locale }
export type TextValues = Partial<Record<'value' | 'value1' | 'value2' | 'value3', string | number>>
type Texts = Record<string, string>
/** The key of a text in the catalogues. */
export type TextKey = keyof typeof english | keyof typeof more | keyof typeof otherNames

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
  const [catalogue, supplement] = await Promise.all([
    catalogues[`./${fileOf(active)}`](),
    supplements[`./supplement/${fileOf(active)}`](),
  ])
  // Without a prototype, since names from the server are looked up too: "constructor" must not find anything.
  texts = Object.assign(Object.create(null), catalogue, supplement)
  for (const [name, key] of Object.entries(otherNames)) texts[name] = texts[key]
}

/** The locale, in the form that the server and the lamps expect. */
export const locale = () => active

/** A number in the form of the language: "2.4", or "2,4". */
export const decimal = (value: number) => value.toLocaleString(active)

function lookUp(key: string, values: TextValues | undefined, written: (value: string) => string) {
  const text = texts[key]
  if (text === undefined) return written(key)
  if (!values) return text
  return text.replace(/\{(value[123]?)\}/g, (_, name: keyof TextValues) => written(String(values[name] ?? '')))
}

const entities: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' }
const escapeMarkup = (value: string) => value.replace(/[&<>"']/g, (character) => entities[character])

/**
 * For texts that the compiler can't check: names that the server sends, and own names of products. One that isn't in
 * the catalogue is shown as it is.
 */
export const unchecked = (text: string) => text as TextKey

/** The text of a key as plain text. */
export const t = (key: TextKey, values?: TextValues) => lookUp(key, values, (value) => value)

/**
 * The text of a key as markup. Values, and unknown keys, are escaped. A path such as "Settings>Notification>…" may
 * break after each step.
 */
export const tMarkup = (key: TextKey, values?: TextValues) =>
  lookUp(key, values, escapeMarkup).replace(/>(?=\p{L})/gu, '><wbr>')
