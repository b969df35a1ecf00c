/*
 * Checks how the registry gets from a serial number, a network name or a screen's path to a kind,
 * and which monitor may switch which lamp. The lookups return the first entry that matches, with
 * monitors before sleep aids, and DEVICE_TYPE_NONE without a match. So a pattern that is too wide
 * can take the names of a kind further down.
 */
import { expect, test } from 'vitest'
import * as codes from './codes'
import { getDeviceType, getDeviceTypeByWiFiName, interConnectMatch, kindOfScreen } from './registry'

// Near misses matter most here. R645W followed by a digit is the bedding module, but with a hyphen
// it falls to the R600. Letter case counts for some kinds: "w39t" is unknown, while "w35th" is
// found. Text after a serial number does no harm, but text before it does.
test.each([
  ['B100000000010', codes.DEVICE_TYPE_TULME],
  ['G736000000016', codes.DEVICE_TYPE_TULME2],
  ['G736T00000017', codes.DEVICE_TYPE_TULME2T],
  ['W540A00000046', codes.DEVICE_TYPE_W540A],
  ['JW24000000046', codes.DEVICE_TYPE_W540A],
  ['K65T200000047', codes.DEVICE_TYPE_K650T2],
  ['K65TVS00000037', codes.DEVICE_TYPE_K650TVS2],
  ['KTV3000000089', codes.DEVICE_TYPE_K650TVS3],
  ['Hi-QRL4-7F3C522A1', codes.DEVICE_TYPE_KM350],
  ['hi-spkm350-7f3c522', codes.DEVICE_TYPE_KM350],
  ['w35th00000083', codes.DEVICE_TYPE_W318T],
  ['W39T000000060', codes.DEVICE_TYPE_W319T],
  ['w39t000000060', codes.DEVICE_TYPE_NONE],
  ['W67M000000090', codes.DEVICE_TYPE_W672M],
  ['R600000000038', codes.DEVICE_TYPE_R600],
  ['R645W00000052', codes.DEVICE_TYPE_R645W],
  ['R645W-0000052', codes.DEVICE_TYPE_R600],
  ['FJR0000000058', codes.DEVICE_TYPE_FJR350],
  ['QL46100000040', codes.DEVICE_TYPE_QL461],
  ['QL46A00000041', codes.DEVICE_TYPE_QL461A],
  ['QL46E00000044 and more', codes.DEVICE_TYPE_QL461E],
  ['QL80000000011', codes.DEVICE_TYPE_VEY2_B],
  ['QL-8000000011', codes.DEVICE_TYPE_VEY2_B],
  ['RV33000000023', codes.DEVICE_TYPE_VEY_RVW],
  ['RV35000000024', codes.DEVICE_TYPE_VEY_RVB],
  ['RV37000000025', codes.DEVICE_TYPE_VEY_RVB_7],
  ['TD9B000000029', codes.DEVICE_TYPE_TD640B],
  ['TD55W00000053', codes.DEVICE_TYPE_TD650W],
  ['VEY0000000002', codes.DEVICE_TYPE_VEY1],
  ['P100000000003', codes.DEVICE_TYPE_PILLOW],
  ['a R600000000038', codes.DEVICE_TYPE_NONE],
  ['', codes.DEVICE_TYPE_NONE],
])('serial number %j', (name, kind) => expect(getDeviceType(name)).toBe(kind))

// The QL461, QL461A and QL461E differ by one letter, and each has to keep its own code.
test.each([
  ['NorvEl K650TVS 1A2B', codes.DEVICE_TYPE_K650TVS2],
  ['Norvel K650TVS 12AB', codes.DEVICE_TYPE_K650TVS2],
  ['Hi- Kelvanor-NorvEl-00001A2B', codes.DEVICE_TYPE_K650TVS2],
  ['Hi- Pelmo-K650TVS-00001A2B', codes.DEVICE_TYPE_K650TVS2],
  ['Hi- Tallortech-NorvEl-00001A2B', codes.DEVICE_TYPE_K650TVS2],
  ['QL461-1A2B', codes.DEVICE_TYPE_QL461],
  ['QL461A-1A2B', codes.DEVICE_TYPE_QL461A],
  ['QL461E-1A2B', codes.DEVICE_TYPE_QL461E],
  ['Korvexal1A2B', codes.DEVICE_TYPE_QL461E],
  ['QL471A-1A2B', codes.DEVICE_TYPE_QL471A],
  ['Kelvanor Vey 1A2B', codes.DEVICE_TYPE_VEY1],
  ['Home', codes.DEVICE_TYPE_NONE],
  ['', codes.DEVICE_TYPE_NONE],
])('network %j', (ssid, kind) => expect(getDeviceTypeByWiFiName(ssid)).toBe(kind))

// Paths are compared after `withAnyTab`: "/rv22605Index/tab-light" becomes "/rv22605Index/:id?",
// so the tab doesn't matter. "/w672m_alarm" has no second slash and is compared whole.
test.each([
  ['/rv22605Index/tab-light', codes.DEVICE_TYPE_VEY_RVB],
  ['/td640bIndex/tab-alarm', codes.DEVICE_TYPE_TD640B],
  ['/w672m_alarm', codes.DEVICE_TYPE_W672M],
  ['/report', codes.DEVICE_TYPE_NONE],
])('screen %s', (path, kind) => expect(kindOfScreen(path)).toBe(kind))

// The first two lines change only the lamp, the last one only the monitor: both have to fit.
test('only the Wi-Fi monitors switch the Wi-Fi clock lamp', () => {
  expect(interConnectMatch(codes.DEVICE_TYPE_K650TVS3, codes.DEVICE_TYPE_TD650W)).toBe(true)
  expect(interConnectMatch(codes.DEVICE_TYPE_K650TVS3, codes.DEVICE_TYPE_TD640B)).toBe(false)
  expect(interConnectMatch(codes.DEVICE_TYPE_R600, codes.DEVICE_TYPE_TD650W)).toBe(false)
})
