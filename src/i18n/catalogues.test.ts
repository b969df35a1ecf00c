import { describe, expect, test } from 'vitest'
import english from './en_us.json'
import { otherMarks } from './otherMarks'
import { otherNames } from './otherNames'
import addedEnglish from './supplement/en_us.json'

type Texts = Record<string, string>

const nameOf = (path: string) => path.replace(/.*\/|\.json/g, '')
const byName = (files: Record<string, Texts>) =>
  Object.entries(files).map(([path, own]) => [nameOf(path), own] as const)

const catalogues = byName(import.meta.glob<Texts>('./*.json', { import: 'default', eager: true }))
const supplements = new Map(byName(import.meta.glob<Texts>('./supplement/*.json', { import: 'default', eager: true })))
const texts = Object.values(english)

/** The placeholders and tags of a text, each with how often it stands there. */
function marksOf(text: string) {
  const marks = text.match(/\{\w+\}|\[\[\w+\]\]|<\/?\w+(?: class="\w+")?/g) ?? []
  const counts = new Map<string, number>()
  for (const mark of marks) counts.set(mark, (counts.get(mark) ?? 0) + 1)
  const written = [...counts].sort().map(([mark, count]) => `${count} ${mark}${mark.startsWith('<') ? '>' : ''}`)
  return written.join(', ')
}

const whole = { ...english, ...addedEnglish }

/** Texts that have lost a placeholder or tag of the English ones, or hold another. */
function wrongMarks(catalogue: string, own: Texts) {
  return Object.entries(whole).flatMap(([key, text]) => {
    const exceptions = Object.entries(otherMarks[key] ?? {})
    const [wanted] = exceptions.find(([, catalogues]) => catalogues.split(' ').includes(catalogue)) ?? [marksOf(text)]
    const marks = marksOf(own[key] ?? '')
    return marks === wanted ? [] : [`${key} holds ${marks || 'nothing'}, not ${wanted || 'nothing'}`]
  })
}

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
    const counts = texts.map((text) => text.split(mark).length - 1)
    expect([counts.reduce((sum, count) => sum + count), counts.filter(Boolean).length]).toEqual([times, inTexts])
  })

  test('has the two links of the privacy consent', () => {
    expect(english.privacy_agreement_toast).toMatch(/<span class="terms".*<span class="jiguang"/)
  })
})

describe.each(catalogues)('%s', (name, own) => {
  test('has all texts, in the one order, and the pairs that screens read back differ', () => {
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

  test('has a supplement, which repeats no text', () => {
    const added = Object.keys(supplements.get(name) ?? {})
    expect(added.sort()).toEqual(Object.keys(addedEnglish).sort())
    expect([...Object.keys(otherNames), ...added].filter((key) => key in own)).toEqual([])
  })

  test('has the placeholders and tags that belong into each text', () => {
    expect(wrongMarks(name, { ...own, ...supplements.get(name) })).toEqual([])
  })
})

describe('a made-up catalogue with broken texts', () => {
  const broken = {
    ...whole,
    firmware_version_: 'Firmware: V{Wert}',
    photo_no_detail: 'Erlaube {value} den Zugriff',
    month_not_end: 'Der Monat ist noch nicht vorbei',
    privacy_agreement_toast: whole.privacy_agreement_toast.replace('class="terms"', ''),
    page_reload: '{value} neu laden',
  }

  test('is found out, text by text', () => {
    const consent = '2 </span>, 11 <br>, 1 <span class="jiguang">'
    expect(wrongMarks('made_up', broken)).toEqual([
      'photo_no_detail holds 1 {value}, not 2 {value}',
      'month_not_end holds nothing, not 1 <br>',
      'firmware_version_ holds 1 {Wert}, not 1 {value}',
      `privacy_agreement_toast holds ${consent}, 1 <span>, not ${consent}, 1 <span class="terms">`,
      'page_reload holds 1 {value}, not nothing',
    ])
  })

  test('may differ where its language does', () => {
    const wrong = wrongMarks('ko', broken).join()
    expect(wrong).toContain('firmware_version_')
    expect(wrong).not.toMatch(/photo_no_detail|month_not_end/)
  })
})

test('second names belong to texts that are there', () => {
  expect(Object.keys(english)).toEqual(expect.arrayContaining(Object.values(otherNames)))
})
