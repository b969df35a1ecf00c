export interface Language {
  /** The language's code in the file names of the catalogues, and in the server's list of product names. */
  code: string
  /** The code of another language, if this one uses its catalogue. */
  catalogue?: string
  /** The texts inside Vant's components. */
  components?: () => Promise<{ default: object }>
}

const english = () => import('vant/es/locale/lang/en-US')

/** By locale. Each has its catalogue beside this file, and its supplement in `supplement/`. */
export const languages = {
  'en-us': { code: 'en_us', components: english },
  // Chinese is the default of Vant.
  'zh-cn': { code: 'zh_cn' },
  'zh-tw': { code: 'zh_tw', catalogue: 'zh_hk', components: () => import('vant/es/locale/lang/zh-TW') },
  'zh-hk': { code: 'zh_hk', components: () => import('vant/es/locale/lang/zh-HK') },
  ja: { code: 'ja', components: () => import('vant/es/locale/lang/ja-JP') },
  ko: { code: 'ko', components: () => import('vant/es/locale/lang/ko-KR') },
  cs: { code: 'cs', components: english },
  de: { code: 'de', components: () => import('vant/es/locale/lang/de-DE') },
  es: { code: 'es', components: () => import('vant/es/locale/lang/es-ES') },
  fr: { code: 'fr', components: () => import('vant/es/locale/lang/fr-FR') },
  it: { code: 'it', components: () => import('vant/es/locale/lang/it-IT') },
  nl: { code: 'nl', components: () => import('vant/es/locale/lang/nl-NL') },
  pt: { code: 'pt', components: () => import('vant/es/locale/lang/pt-BR') },
  ru: { code: 'ru', components: () => import('vant/es/locale/lang/ru-RU') },
  tr: { code: 'tr', components: () => import('vant/es/locale/lang/tr-TR') },
} satisfies Record<string, Language>

export type Locale = keyof typeof languages

/** Only compares whole codes: a region without its own locale ("de-de", "en-gb") gets US English. */
export function localeOf(language: string): Locale {
  const code = language.toLowerCase()
  const locales = Object.keys(languages) as Locale[]
  return code === 'zh' ? 'zh-cn' : (locales.find((locale) => locale === code) ?? 'en-us')
}
