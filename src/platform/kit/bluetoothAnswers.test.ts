/*
 * Checks how raw Bluetooth answers become status codes, serial numbers and version texts. The
 * parsers take plain records, so no device has to be connected.
 */
import { beforeEach, expect, test } from 'vitest'
import { openWorld } from '../../../tests/world'
import { kOperationStatus } from '../codes'
import { convertBLECodeToWXCode, parseDeviceName, softwareVersion } from './bluetoothAnswers'
import type { BluetoothDeviceInfo } from './bluetoothApi'

beforeEach(() => {
  openWorld()
})

test('an unknown code is a failure', () => {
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
  // The length decides: 12 letters get a dash after the second, any other text is cut to 13, so 15
  // letters lose their last two.
  expect(parseDeviceName({ advertisData: Array.from(text, (letter) => letter.charCodeAt(0)) })).toBe(name)
})

test.each<[reported: Partial<BluetoothDeviceInfo>, ofNew: string, later: string]>([
  [{ softMajor: 2, softMinor: 0 }, '2.00', '2.0'],
  [{ softMajor: 1, softMinor: 5 }, '1.05', '1.05'],
  [{ softMajor: 1, softMinor: 10 }, '1.10', '1.10'],
  [{ currentVersion: 1210 }, '12.10', '12.10'],
  [{ currVersion: '1.05' }, '1.05', '1.05'],
])('%o is sent to the server as %s at binding, and as %s later', (reported, ofNew, later) => {
  // Fields left out are undefined, so the version comes from the first filled field: 1210 is split
  // by 100 into 12 and 10.
  const info = reported as BluetoothDeviceInfo
  expect([softwareVersion(info), softwareVersion(info, '0')]).toEqual([ofNew, later])
})
