import { describe, expect, test } from 'vitest'
import english from './en_us.json'
import { otherNames, supplement } from './supplement'

const catalogues = Object.entries(
  import.meta.glob<Record<string, string>>('./*.json', { import: 'default', eager: true }),
)
const texts = Object.values(english)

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

test.each(catalogues)('%s has all texts, in the one order, and the pairs that screens read back differ', (_, own) => {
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

test('the supplement names texts that are there, and repeats none', () => {
  expect(Object.keys(english)).toEqual(expect.arrayContaining(Object.values(otherNames)))
  for (const [file, own] of catalogues) {
    const beside = supplement[file.slice('./'.length, -'.json'.length)]
    expect([...Object.keys(otherNames), ...Object.keys(beside ?? {})].filter((key) => key in own)).toEqual([])
  }
})
