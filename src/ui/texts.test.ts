import { beforeAll, expect, test } from 'vitest'
import { loadTexts } from '../i18n'
import { duration, exactDuration } from './texts'

beforeAll(() => loadTexts('en-us'))

test.each([
  [45, '45M'],
  [60, '1H0M'],
  [125, '2H5M'],
])('%i minutes are %s', (minutes, text) => expect(duration(minutes)).toBe(text))

test.each([
  [4000, '01H06M40S'],
  [3605, '01H00M05S'],
  [75, '01M15S'],
  [9, '09S'],
  [0, 'None'],
])('%i seconds are %s', (seconds, text) => expect(exactDuration(seconds)).toBe(text))
