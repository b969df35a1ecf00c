/*
 * Checks what is derived from the list of a user's devices: which are shown and in what order,
 * whether a monitor or sleep aid is among them, and whether Bluetooth is needed. One test goes
 * through the kinds themselves, to catch one that was added incompletely.
 */
import { expect, test } from 'vitest'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { canBeAdded } from '../onboarding/onboarding'
import * as codes from './codes'
import { getDeviceImage, isSupportedDevice } from './display'
import { isBleBind } from './registry'
import {
  aidTypeList,
  hasAidDevice,
  hasBleDevice,
  hasMonitorDevice,
  monitorTypeList,
  sortedAidDeviceList,
  sortedMonitorDeviceList,
} from './selection'

/**
 * The id is the place in the list, so two devices of the same kind stay distinguishable.
 */
const bound = (...kinds: number[]): BoundDevice[] =>
  kinds.map((deviceType, place) => ({ deviceId: String(place), deviceName: '', deviceType }))

test('one device a kind is shown, in the order of display', () => {
  const devices = bound(
    codes.DEVICE_TYPE_W540A,
    codes.DEVICE_TYPE_K1,
    codes.DEVICE_TYPE_K650TVS2,
    codes.DEVICE_TYPE_K650TVS2,
  )
  // Of the two K650TVS2 the first one stays, ahead of the W540A although that was bound earlier.
  // The K1 is left out.
  expect(sortedMonitorDeviceList(devices)).toEqual([devices[2], devices[0]])
  expect(sortedAidDeviceList(devices)).toEqual([])
})

test('every supported kind can be added, has a picture, and a place in the order, except the QL461', () => {
  // Takes the codes from the module itself, so a new constant is covered as soon as its kind has a
  // name.
  const kinds = Object.values(codes).filter((deviceType) => isSupportedDevice({ deviceType }))
  expect(kinds.filter((kind) => !canBeAdded(kind))).toEqual([])
  expect(kinds.filter((kind) => !getDeviceImage(kind))).toEqual([])
  expect(kinds.filter((kind) => ![...monitorTypeList, ...aidTypeList].includes(kind))).toEqual([
    codes.DEVICE_TYPE_QL461,
  ])
})

test('a mattress on Wi-Fi is bound over Bluetooth, but the home page does not need Bluetooth for it', () => {
  // `isBleBind` is true for any `bluetooth` entry, including `binding`.
  expect(isBleBind(codes.DEVICE_TYPE_R600)).toBe(true)
  expect(hasBleDevice(bound(codes.DEVICE_TYPE_R600, codes.DEVICE_TYPE_QL461))).toBe(false)
  // One device that needs Bluetooth is enough.
  expect(hasBleDevice(bound(codes.DEVICE_TYPE_R600, codes.DEVICE_TYPE_KM350))).toBe(true)
})

test('the W319T counts as a monitor with reports only as a pillow', () => {
  expect(hasMonitorDevice(bound(codes.DEVICE_TYPE_W319T_MATTRESS, codes.DEVICE_TYPE_QL461))).toBe(false)
  expect(hasMonitorDevice(bound(codes.DEVICE_TYPE_W319T))).toBe(true)
})

test('the tracking pad has neither role', () => {
  const devices = bound(codes.DEVICE_TYPE_W560)
  // So "not a monitor" doesn't imply "sleep aid".
  expect([hasMonitorDevice(devices), hasAidDevice(devices)]).toEqual([false, false])
})
