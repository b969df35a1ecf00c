/*
 * Checks which language `loadTexts` picks and how texts are then looked up, with the texts of the
 * real catalogues as expected values, so a changed wording there fails here. The active locale and
 * the loaded texts are shared state of the module: each load replaces both, and a lookup before it
 * finishes would use the old ones. The first group ends in German, so the second loads US English
 * before its lookups.
 */
import { beforeAll, describe, expect, test } from 'vitest'
import { decimal, loadTexts, locale, type TextValues, t, tMarkup, unchecked } from '.'

describe('the language of a run', () => {
  // Apart from the special case "zh", the whole code in lower case must be a locale. So "pt-BR"
  // gets US English although "pt" exists, and "zh-hans-cn" isn't shortened to "zh-cn".
  test.each([
    ['zh', 'zh-cn', 'zh_cn'],
    ['ZH-cn', 'zh-cn', 'zh_cn'],
    ['zh-TW', 'zh-tw', 'zh_tw'],
    ['tr', 'tr', 'tr'],
    ['pt-BR', 'en-us', 'en_us'],
    ['zh-hans-cn', 'en-us', 'en_us'],
    ['', 'en-us', 'en_us'],
  ])('%j is %s', async (language, expected, code) => {
    await loadTexts(language)
    expect(locale()).toBe(expected)
    // For "zh-tw" the stored code stays "zh_tw", even though its texts come from the catalogue
    // "zh_hk".
    expect(localStorage.getItem('copyinfo_language')).toBe(code)
  })

  test('applies to the catalogue, its supplement and the page', async () => {
    await loadTexts('de')
    // One key is from the catalogue and one from the supplement, so this fails if either is left
    // out of the merge.
    expect([t('tips'), t('page_reload')]).toEqual(['Hinweis', 'Neu laden'])
    expect(document.documentElement.lang).toBe('de')
    expect(decimal(2.4)).toBe('2,4')
  })
})

describe('looking up a text', () => {
  beforeAll(() => loadTexts('en-us'))

  // "constructor" is found nowhere only because the texts have no prototype. The value 0 survives
  // because `??` replaces just null and undefined. "$&" stays literal because the replacement is a
  // function; as a replacement string it would insert the matched "{value}" again.
  test.each<[string, string, TextValues | undefined, string]>([
    ['a dot does not split a key', 'account.code.try', undefined, 'Verification Code Sent'],
    ['keys mind their letter case', 'Unbound', undefined, 'Unbound'],
    ['what is no key stays as it is', 'My {value} lamp', { value: 'x' }, 'My {value} lamp'],
    ['what every object inherits is no key', 'constructor', undefined, 'constructor'],
    ['placeholders stay without values', 'firmware_version_', undefined, 'Firmware:V{value}'],
    ['a value may be 0', 'firmware_version_', { value: 0 }, 'Firmware:V0'],
    ['a missing value leaves nothing', 'firmware_version_', {}, 'Firmware:V'],
    ['a value is no pattern', 'firmware_version_', { value: '$&' }, 'Firmware:V$&'],
    ['double brackets are left to the screen', 'days', { value: 3 }, '[[value]] d'],
    ['a second name for a text', 'ql461_device_name', undefined, 'Smart Beside Lamp'],
  ])('%s', (_, key, values, expected) => expect(t(unchecked(key), values)).toBe(expected))

  test('in markup the text keeps its tags, a value does not', () => {
    // The value has all five characters that are escaped. No `<wbr>` follows the text's own
    // `<br>`, because the next character is the "&" of "&lt;" and not a letter.
    const text = tMarkup('tips_set_position', { value: `<b title="&'">` })
    expect(text).toContain('attached.<br>&lt;b title=&quot;&amp;&#39;&quot;&gt; will monitor')
  })

  test('in markup a path may break after each step', () => {
    expect(tMarkup('bluetooth_tips')).toContain('"Settings><wbr>Bluetooth><wbr>ON"')
  })
})
