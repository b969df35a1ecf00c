export interface Language {
  /** The language's code in the file names of the catalogues, and in the server's list of product names. */
  code: string
  /** The code of another language, if this one uses its catalogue. */
  catalogue?: string
}

/** By locale. Each has its catalogue beside this file, and its supplement in `supplement/`. */
export const languages = {
  'en-us': { code: 'en_us' },
  'zh-cn': { code: 'zh_cn' },
  'zh-tw': { code: 'zh_tw', catalogue: 'zh_hk' },
  'zh-hk': { code: 'zh_hk' },
  ja: { code: 'ja' },
  ko: { code: 'ko' },
  cs: { code: 'cs' },
  de: { code: 'de' },
  es: { code: 'es' },
  fr: { code: 'fr' },
  it: { code: 'it' },
  nl: { code: 'nl' },
  pt: { code: 'pt' },
  ru: { code: 'ru' },
  tr: { code: 'tr' },
} satisfies Record<string, Language>

export type Locale = keyof typeof languages

/** Only compares whole codes: a region without its own locale ("de-de", "en-gb") gets US English. */
export function localeOf(language: string): Locale {
  const code = language.toLowerCase()
  const locales = Object.keys(languages) as Locale[]
  return code === 'zh' ? 'zh-cn' : (locales.find((locale) => locale === code) ?? 'en-us')
}
