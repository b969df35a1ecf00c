/*
 * Checks names and pictures against the real registry. A name can come from the server's texts,
 * which the first test puts into local storage, or from the app's own catalogue, so storage is
 * emptied and English loaded before each test.
 */
import { beforeEach, expect, test } from 'vitest'
import { loadTexts } from '../../i18n'
import { local } from '../../platform/storage/local'
import * as codes from './codes'
import type { DeviceConfig } from './deviceConfig'
import { getListedName, getProductName, isSupportedDevice } from './display'
import { kinds } from './registry'

beforeEach(async () => {
  localStorage.clear()
  await loadTexts('en-us')
})

test('product names come from the server, in the language of the app', () => {
  const copyinfo = { en_us: { R600_pname: 'Mattress', W319T_pname: 'Pillow' }, de: { 'K650TVS-2_pname': 'Monitor' } }
  local.set('pageDescription', { copyinfo })
  expect(getProductName(codes.DEVICE_TYPE_R600)).toBe('Mattress')
  // The stored texts have this name in German only, and no other language steps in for English.
  expect(getProductName(codes.DEVICE_TYPE_K650TVS2)).toBe('')
  expect(getProductName(codes.DEVICE_TYPE_W319T)).toBe('Pillow')
  // A `listedName` wins over the server's "Pillow".
  expect(getListedName(codes.DEVICE_TYPE_W319T)).toBe('Smart Health Pillow')
})

test('two kinds have a name without the server', () => {
  expect(getProductName(codes.DEVICE_TYPE_W319T_MATTRESS)).toBe('Smart Health Mattress')
  // The hyphen before the 3 has become U+2011, so a plain one would fail here.
  expect(getProductName(codes.DEVICE_TYPE_K650TVS3)).toBe('K650TVS\u20113')
  expect(getProductName(codes.DEVICE_TYPE_R600)).toBe('')
  expect(getProductName(codes.DEVICE_TYPE_PHONE)).toBe('')
})

test('kinds have pictures of their own, except for those that look the same', () => {
  const shown = kinds.filter(({ code }) => isSupportedDevice({ deviceType: code }))
  // More than one, because each kind also finds itself.
  const isShared = ({ picture }: DeviceConfig) => shown.filter((kind) => kind.picture === picture).length > 1
  const { DEVICE_TYPE_W318T, DEVICE_TYPE_W319T, DEVICE_TYPE_QL461, DEVICE_TYPE_QL461E } = codes
  expect(shown.filter(isShared).map(({ code }) => code)).toEqual([
    DEVICE_TYPE_W318T,
    DEVICE_TYPE_W319T,
    DEVICE_TYPE_QL461,
    DEVICE_TYPE_QL461E,
  ])
})
