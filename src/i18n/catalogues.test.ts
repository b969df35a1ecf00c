/*
 * Checks the language files against US English, and tries out the scripts that do the checking.
 * Each catalogue is compared with the English one by its keys, and together with its supplement by
 * its placeholders and tags. Made-up broken texts and a made-up program then show that
 * `findFaults` and `textsUsedBy` tell right from wrong. The counts in here belong to the present
 * English texts and change with them.
 */
import { describe, expect, test } from 'vitest'
import notes from '../../docs/languages/notes.json'
import { findFaults } from '../../scripts/texts/check'
import { fixedKeys } from '../../scripts/texts/fixed'
import { readProgram, textsUsedBy } from '../../scripts/texts/used'
import english from './en_us.json'
import { otherNames } from './otherNames'
import addedEnglish from './supplement/en_us.json'

type Texts = Record<string, string>

/**
 * Strips folders and ending: './supplement/en_us.json' becomes 'en_us', so a catalogue finds its
 * supplement under the same name.
 */
const nameOf = (path: string) => path.replace(/.*\/|\.json/g, '')
const byName = (files: Record<string, Texts>) =>
  Object.entries(files).map(([path, own]) => [nameOf(path), own] as const)

const catalogues = byName(import.meta.glob<Texts>('./*.json', { import: 'default', eager: true }))
const supplements = new Map(byName(import.meta.glob<Texts>('./supplement/*.json', { import: 'default', eager: true })))
const texts = Object.values(english)

const whole = { ...english, ...addedEnglish }

describe('US English', () => {
  // A placeholder or tag that is lost or misspelt in an edit shows up here.
  test.each([
    ['{value}', 160, 148],
    ['{value1}', 11, 11],
    ['{value2}', 11, 11],
    ['{value3}', 2, 2],
    ['[[value]]', 4, 4],
    ['[[value1]]', 4, 4],
    ['[[value2]]', 4, 4],
    ['<br>', 105, 44],
    ['<p>', 18, 5],
    ['</p>', 18, 5],
    ['<h3>', 4, 1],
    ['</h3>', 4, 1],
    ['<u>', 1, 1],
    ['</u>', 1, 1],
    ['</span>', 2, 1],
  ])('holds %s %i times in %i texts', (mark, times, inTexts) => {
    // A text that holds the mark twice splits into three parts, which counts as 2. The first
    // number sums these counts, the second tells how many texts have the mark at all.
    const counts = texts.map((text) => text.split(mark).length - 1)
    expect([counts.reduce((sum, count) => sum + count), counts.filter(Boolean).length]).toEqual([times, inTexts])
  })

  test('has the two links of the privacy consent', () => {
    expect(english.privacy_agreement_toast).toMatch(/<span class="terms".*<span class="jiguang"/)
  })
})

describe.each(catalogues)('%s', (name, own) => {
  test('has all texts, in the same order, and differing texts for the pairs that screens compare', () => {
    // Compares arrays, so the order of the keys counts too. In the supplements it doesn't, as
    // their keys are sorted first.
    expect(Object.keys(own)).toEqual(Object.keys(english))
    expect(Object.keys(own)).toHaveLength(1480)
    expect(Object.values(own)).not.toContain('')
    for (const [one, other] of [
      ['am', 'pm'],
      ['cm', 'footin'],
      ['kg', 'pound'],
      ['userinfo_man', 'userinfo_female'],
    ]) {
      expect(own[one]).not.toBe(own[other])
    }
  })

  test('has all texts of the supplement', () => {
    expect(Object.keys(supplements.get(name) ?? {}).sort()).toEqual(Object.keys(addedEnglish).sort())
  })

  test('has no text twice', () => {
    const added = Object.keys(supplements.get(name) ?? {})
    // A key of a supplement or a second name must not be in the catalogue as well, or there would
    // be two texts for it.
    expect([...Object.keys(otherNames), ...added].filter((key) => key in own)).toEqual([])
  })

  test('has the right placeholders and tags in each text, and all texts that manuals use', () => {
    expect(findFaults(name, { ...own, ...supplements.get(name) }, whole)).toEqual({})
    expect(fixedKeys(name).filter((key) => !(key in own))).toEqual([])
  })
})

describe('broken texts', () => {
  // Leaves `<span >` in place of the first link's tag, which is reported below as `<span>`.
  const consent = whole.privacy_agreement_toast.replace('class="terms"', '')
  const broken = {
    photo_no_detail: 'Erlaube {value} den Zugriff',
    month_not_end: 'Der Monat ist noch nicht vorbei',
    firmware_version_: 'Firmware: V{Wert}',
    page_reload: '{value} neu laden',
    privacy_agreement_toast: consent,
    today: 'heute',
    yesterday: '',
    tomorrow: 'Morgen',
    ok: 'Ok',
  }

  test('are reported', () => {
    const tags = '2 </span>, 11 <br>, 1 <span class="jiguang">'
    // The fourth argument holds texts that must stay as they are: 'heute' differs from 'Heute' and
    // is reported, 'Ok' is the same and isn't. Keys of `whole` that `broken` lacks are not
    // reported either, so the catalogues need their own comparison of keys.
    expect(findFaults('de', broken, whole, { today: 'Heute', ok: 'Ok' })).toEqual({
      photo_no_detail: 'has 1 {value}, not 2 {value}',
      month_not_end: 'has nothing, not 1 <br>',
      firmware_version_: 'has 1 {Wert}, not 1 {value}',
      page_reload: 'has 1 {value}, not nothing',
      privacy_agreement_toast: `has ${tags}, 1 <span>, not ${tags}, 1 <span class="terms">`,
      today: 'must stay “Heute”',
      yesterday: 'is empty',
      tomorrow: 'there is no such text',
    })
  })

  test('may be right in some languages', () => {
    // Korean may do with one {value} and without the <br>, but a misspelt placeholder is still a
    // fault.
    const faults = findFaults('ko', broken, whole)
    expect(faults).toHaveProperty('firmware_version_')
    expect(faults).not.toHaveProperty('photo_no_detail')
    expect(faults).not.toHaveProperty('month_not_end')
  })
})

test('notes belong to texts that are there', () => {
  const noted = Object.values(notes).flatMap((group) => Object.keys(group))
  expect(noted.filter((key) => !(key in whole))).toEqual([])
})

test('second names belong to texts that are there', () => {
  expect(Object.keys(english)).toEqual(expect.arrayContaining(Object.values(otherNames)))
})

test('the first file has the texts whose keys a program names or puts together', () => {
  // The backslashes keep the placeholders as plain text, so that `textsUsedBy` reads them as
  // source code.
  const program = `
    t('ok')
    t(\`last_\${period}\`)
    t(\`\${period}_not_end\`)
    t('relax' + course)
    const word = { low: 'yellow' }
    t("phone_wifi_2.4g")`
  // 'last_week' fits `last_` with any ending, and 'relax2' fits 'relax' + course. 'not_end' lacks
  // the underscore that the pattern `_not_end` begins with, so it is among the others.
  const asked = ['ok', 'last_week', 'month_not_end', 'relax2', 'low', 'phone_wifi_2.4g', 'music_list_2']
  const others = ['ok_', 'week', 'not_end', 'high', 'music_list', 'Sleeping_music_01_details']
  // The filter keeps the order, so this proves both that each asked key is taken and that each
  // other one is left out.
  expect([...asked, ...others].filter(textsUsedBy(program))).toEqual(asked)
})

test('keys that are put together have a fixed part of three letters, so that the first file includes their texts', () => {
  // Finds calls whose key has at most two fixed characters around each placeholder: `ab${x}` is
  // caught, `abc${x}` passes. A failure lists the calls found.
  expect(readProgram().match(/\bt(Markup)?\(`(\w{0,2}\$\{[^}]*\}\w{0,2})+`/g)).toBeNull()
})
