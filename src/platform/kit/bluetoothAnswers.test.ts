import { beforeEach, expect, test } from 'vitest'
import { openWorld } from '../../../tests/world'
import { kOperationStatus } from '../codes'
import { convertBLECodeToWXCode, parseDeviceName } from './bluetoothAnswers'

beforeEach(() => {
  openWorld()
})

test('a code that nobody knows is a failure', () => {
  const { suc, fail, timeout } = window.tallorbase.BLE_RET.status
  const { Succeed, BLEFailed, Timeout } = kOperationStatus
  expect([suc, fail, timeout, 77].map(convertBLECodeToWXCode)).toEqual([Succeed, BLEFailed, Timeout, BLEFailed])
})

test.each([
  ['ABCDEFGHIJKL', 'AB-CDEFGHIJKL'],
  ['R600000000038', 'R600000000038'],
  ['R600000000038xy', 'R600000000038'],
  ['', ''],
])('a device that advertises "%s" is %s', (text, name) => {
  expect(parseDeviceName({ advertisData: Array.from(text, (letter) => letter.charCodeAt(0)) })).toBe(name)
})
