/*
 * Checks how the shared store adds devices and compares their firmware versions. Each test has a
 * fresh Pinia, empty storage and a clock that stands still until the test moves it.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { BoundDevice } from '../platform/server/deviceRecords'
import { useRoot } from './root'

const lamp = (more: object = {}) =>
  ({ deviceId: '41', deviceName: 'QL461A000041', deviceType: 41, ...more }) as BoundDevice

beforeEach(() => {
  // Months count from 0, so 2 is March, and the time reads 2024-03-08 07:05:09.
  vi.useFakeTimers({ now: new Date(2024, 2, 8, 7, 5, 9) })
  localStorage.clear()
  setActivePinia(createPinia())
})
afterEach(() => {
  vi.useRealTimers()
})

test('a device that is added twice is listed once, with the time of the first', () => {
  const root = useRoot()
  root.ADD_DEVICE(lamp())
  // A minute later, a second entry or an overwritten time would show 07:06:09.
  vi.advanceTimersByTime(60_000)
  root.ADD_DEVICE(lamp())
  expect(root.deviceList).toEqual([lamp({ createTime: '2024-03-08 07:05:09' })])
})

// As text, "1.10" would sort before "1.9". An empty or missing version on either side never counts
// as an offer.
test.each([
  ['1.10', '1.9', true],
  ['1.9', '1.9', false],
  ['', '1.9', false],
  ['1.9', undefined, false],
])('version %j has a newer one in %j: %j', (deviceVersion, devVer, newer) => {
  const root = useRoot()
  root.ADD_DEVICE(lamp({ deviceVersion, upgradeInfo: { devVer } }))
  expect(root.hasNewVersion(41)).toBe(newer)
})
