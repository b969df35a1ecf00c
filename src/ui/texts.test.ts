/*
 * Checks the text helpers against the loaded translations, from durations to plural forms, lists
 * and brackets. The helpers look up the current language on each call. So the duration cases need
 * the en-us texts loaded first, and each later case loads its own language.
 */
import { beforeAll, expect, test } from 'vitest'
import { loadTexts } from '../i18n'
import { counted, duration, exactDuration, listed, sideName, unitOf } from './texts'

beforeAll(() => loadTexts('en-us'))

test.each([
  [45, '45M'],
  [60, '1H0M'],
  [125, '2H5M'],
])('%i minutes are %s', (minutes, text) => expect(duration(minutes)).toBe(text))

// Zeros go only before the first unit that counts: 3605 splits into 1, 0 and 5 and keeps its 00M.
test.each([
  [4000, '01H06M40S'],
  [3605, '01H00M05S'],
  [75, '01M15S'],
  [9, '09S'],
  [0, 'None'],
])('%i seconds are %s', (seconds, text) => expect(exactDuration(seconds)).toBe(text))

test.each([
  ['es', '0 días, 1 día, 2 días, 5 días'],
  ['cs', '0 dní, 1 den, 2 dny, 5 dní'],
  ['ko', '0 일, 1 일, 2 일, 5 일'],
])('in %s a word has the right plural form', async (language, expected) => {
  await loadTexts(language)
  // In Czech 1 takes the first form, 2 the second, and 0 and 5 the last.
  expect([0, 1, 2, 5].map((count) => counted(count, 'unit_report')).join(', ')).toBe(expected)
  expect(expected).toContain(`0 ${unitOf('unit_report')}`)
})

test.each([
  ['en-us', 'Left (Me)', 'Light, Music'],
  ['ja', '左側（自分）', 'Light、Music'],
  ['ko', '왼쪽 (나)', 'Light, Music'],
])('in %s lists and brackets have the right punctuation', async (language, side, list) => {
  await loadTexts(language)
  expect([sideName(0, true), listed(['Light', false, 'Music'])]).toEqual([side, list])
})
