/*
 * Checks how records and lists go to local storage and come back, also from emptied or partly
 * unreadable texts. Storage is cleared before each test, and some tests write raw JSON to it to
 * fix the exact stored form.
 */
import { beforeEach, expect, test } from 'vitest'
import { text } from '../platform/read'
import { device } from '../platform/server/deviceRecords'
import { local } from '../platform/storage/local'
import { persistRecord, restoreList, restoreRecord } from './persistence'

beforeEach(() => localStorage.clear())

test('a change keeps the other fields, and an emptied record keeps them as empty texts', () => {
  const user = { userId: '1001', nickname: 'Anna' }
  persistRecord('user', user, { nickname: 'Ann' })
  expect(local.get('user')).toEqual({ userId: '1001', nickname: 'Ann' })
  persistRecord('user', user, null)
  // One expected value for both, because `null` empties the passed object itself before it is
  // stored.
  expect([user, local.get('user')]).toEqual(Array(2).fill({ userId: '', nickname: '' }))
})

test.each([
  ['{"heightType":"2"}', { heightType: '2', weightType: '1' }],
  ['{"heightType":2,"weightType":null}', { heightType: '2', weightType: '1' }],
  ['null', { heightType: '1', weightType: '1' }],
  // As a log-out leaves it.
  ['', { heightType: '1', weightType: '1' }],
])('a record stored as "%s" starts as %o', (stored, record) => {
  localStorage.setItem('userExt', stored)
  // The number 2 comes back as the text "2", while null and a missing field both give way to the
  // default "1".
  expect(restoreRecord('userExt', { heightType: '1', weightType: '1' })).toEqual(record)
  expect(restoreList('userExt', text)).toEqual([])
})

test('a list keeps its readable entries', () => {
  localStorage.setItem('user_device_list', '[null,{"deviceId":38,"deviceType":"38"},{"deviceId":""},7]')
  // Only the first object is kept: its id becomes a text, its type a number, and the missing name
  // an empty text.
  expect(restoreList('user_device_list', device)).toEqual([{ deviceId: '38', deviceName: '', deviceType: 38 }])
})
