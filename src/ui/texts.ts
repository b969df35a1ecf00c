import { locale, type TextKey, t } from '../i18n'
import { MINUTES_PER_HOUR } from '../platform/time/units'

/**
 * Some texts of the reports have other placeholders: "[[value]]", or "[[value1]]" and "[[value2]]".
 */
export const fill = (key: TextKey, ...values: (string | number)[]) =>
  t(key).replace(/\[\[value([12]?)\]\]/g, (_, place) => String(values[Number(place || 1) - 1]))

/** The plural forms of a word, for one, few and many: "vez|veces". Many languages have only one. */
const formsOf = (key: TextKey) => t(key).split('|')

/** The word in the right plural form, without the number. */
export function wordFor(count: number, key: TextKey): string {
  const forms = formsOf(key)
  const form = ['one', 'few'].indexOf(new Intl.PluralRules(locale()).select(count))
  return forms[form] ?? forms[forms.length - 1]
}

/** "1 vez", "4 veces". */
export const counted = (count: number, key: TextKey) => `${count} ${wordFor(count, key)}`

/** The unit of an axis, in the plural. */
export const unitOf = (key: TextKey) => formsOf(key).pop() ?? ''

/** " (Me)", to add to another text. Chinese and Japanese have wide brackets without a space: "（自分）". */
export const inBrackets = (text: string) => (/\p{Script=Han}/u.test(text) ? `（${text}）` : ` (${text})`)

/** Joins texts to a list: "Light, Music" or "ライト、音楽". Empty ones are left out. */
export const listed = (texts: (string | false)[] = []) =>
  texts.filter(Boolean).join(/^(ja|zh)/.test(locale()) ? '、' : ', ')

/** "Left", or "Left (Me)" for the user's own side of the bed. */
export const sideName = (side: number, isOwn = false) =>
  t(side ? 'right_side' : 'left_side') + (isOwn ? inBrackets(t('menu_mine')) : '')

/** "7H5M", or "45M" under an hour. */
export function duration(minutes: number): string {
  const hours = Math.floor(minutes / MINUTES_PER_HOUR)
  return `${hours ? hours + t('duration_hours') : ''}${minutes % MINUTES_PER_HOUR}${t('duration_minutes')}`
}

/** "01H06M40S", without leading zero units. */
export function exactDuration(seconds: number): string {
  if (!(seconds > 0)) return t('none')
  const parts = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60]
  const units = ['duration_hours', 'duration_minutes', 'duration_seconds'] as const
  const first = parts.findIndex(Boolean)
  return parts.map((part, place) => (place < first ? '' : String(part).padStart(2, '0') + t(units[place]))).join('')
}
