/*
 * Lays each case's changes over the reading of a sleeper, runs it through readLiveValues and
 * compares only the values that the case names.
 */
import { expect, test } from 'vitest'
import { inUserDegrees, readLiveValues } from './liveValues'

const air = { temperature: 22.4, humidity: 48 }
const asleep = { status: 0, heartRate: 54, breathRate: 12, ...air }

// Only the lowest three bits of the status count: 13 & 7 is 5, so that case gives the same as a
// plain 5.
test.each([
  ['asleep', {}, { heartRate: 54, breathRate: 12, waiting: false, leftBed: false }],
  ['turning over', { status: 6 }, { heartRate: 54, breathRate: 12 }],
  ['out of bed', { status: 5, heartRate: 0, breathRate: 0 }, { leftBed: true, heartRate: undefined }],
  ['out of bed, with other bits set', { status: 13 }, { leftBed: true, heartRate: undefined }],
  ['just lying down', { status: 1 }, { leftBed: false, waiting: false, heartRate: undefined }],
  ['one rate not found yet', { heartRate: 255 }, { waiting: true, breathRate: undefined }],
  ['neither rate there', { heartRate: 0, breathRate: 0 }, { waiting: false, heartRate: undefined }],
  ['a pause of the breath', { breathRate: 0 }, { heartRate: 54, breathRate: 0 }],
  ['warm air', {}, { temperature: 22, humidity: 48 }],
  ['air without a reading', { humidity: 0 }, { temperature: undefined, humidity: undefined, heartRate: 54 }],
])('%s', (_, reading, shown) => {
  // readLiveValues leaves out what it can't show, but toMatchObject wants an expected undefined to
  // exist as a key. These defaults supply it.
  const values = { heartRate: undefined, breathRate: undefined, temperature: undefined, humidity: undefined }
  expect({ ...values, ...readLiveValues({ ...asleep, ...reading }) }).toMatchObject(shown)
})

test('temperatures are rounded in both units', () => {
  expect(inUserDegrees(25, 1)).toBe(25)
  // 1.8 * 25 + 32 = 77.
  expect(inUserDegrees(25, 2)).toBe(77)
})
