/*
 * Checks how values survive the way through `localStorage`, how keys are scoped, and what happens
 * if the storage is full or the user changes. Each test begins with an empty storage.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { DataManager } from './dataManager'
import { local, scoped } from './local'

beforeEach(() => localStorage.clear())
afterEach(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

// Each row has the value, the text in the storage and the value read back. The empty text isn't
// valid JSON, so it comes back unchanged.
test.each([
  ['abc', 'abc', 'abc'],
  [[1], '[1]', [1]],
  ['', '', ''],
  // Text that reads as JSON comes back as its value: phones hold numbers that were stored as text.
  ['12', '12', 12],
])('%j is stored as %j', (value, text, found) => {
  local.set('wifi', value)
  expect(localStorage.getItem('wifi')).toBe(text)
  expect(local.get('wifi')).toEqual(found)
})

test('each user and device has its own value for a key', () => {
  expect([scoped(12, 'wifi'), scoped('53', 'wifi'), scoped('', 'wifi')]).toEqual(['12/wifi', '53/wifi', 'wifi'])
})

test('a full storage throws no error', () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {})
  const setItem = () => {
    throw new DOMException('full', 'QuotaExceededError')
  }
  // This works although `local` already exists, because it looks up `localStorage` at each access.
  vi.stubGlobal('localStorage', { setItem })
  local.set('wifi', 'home')
  expect(error).toHaveBeenCalledWith('storage', 'wifi', expect.stringContaining('full'))
})

test('the login of another user deletes the last user’s records, that of the same user doesn’t', () => {
  const mark = 'DataManager_reportSynchronizeMarkTime'
  DataManager.setUserId('1001')
  local.set(mark, 1709884173)
  // The same id must not clear the records, or each new login would lose them.
  DataManager.setUserId('1001')
  expect(local.get(mark)).toBe(1709884173)
  DataManager.setUserId('1002')
  expect(local.get(mark)).toBeUndefined()
})
